import type { ParamsOf, SceneKey, SceneParams } from './sceneKeys';

type Navigator = {
  /** Opens the nearest scene of that key, looked for from the current scene outwards. */
  open(key: SceneKey, params?: SceneParams): void;
  /** Closes the current scene. */
  pop(): void;
  /**
   * Closes a scene over the app, or one in the stack in front; also from under others. Where what it was
   * opened with tells which one is meant, that one closes behind other tabs as well.
   */
  close(key: SceneKey, isMeant?: (params: SceneParams) => boolean): void;
  /** Closes one scene by its `sceneId()`, also under others. */
  closeScene(id: string): void;
  /** Goes back to a scene that lies under the current one. */
  popTo(key: SceneKey): void;
  /** Gives the current scene other values of the named parameters. */
  refresh(params: SceneParams): void;
  /** Puts a scene in the place of the current one. */
  replace(key: SceneKey, params?: SceneParams): void;
  /** Leaves everything and starts again from one scene. */
  reset(key: SceneKey, params?: SceneParams): void;
  openDrawer(): void;
  closeDrawer(): void;
  /** The key of the scene in front; a tab that is one screen has an underscore before its key. */
  currentScene(): string | undefined;
  /** Identifies the scene in front for as long as it is open. Messages that cover it don't count. */
  sceneId(): string | undefined;
  /** What the scene in front was opened with. */
  params(): SceneParams | undefined;
  /** The key of the scene under an overlay; elsewhere, of the one that was in front before. */
  previousScene(): string | undefined;
  /** The key of the scene in front when nothing lies over the app. */
  uncoveredScene(): string | undefined;
};

const waiting: (() => void)[] = [];
let navigator: Navigator | undefined;

/** The real navigator plugs itself in when it is ready; what was asked before is done then. */
export const plugInNavigator = (real: Navigator | undefined) => {
  navigator = real;
  if (real) for (const open of waiting.splice(0)) open();
};

/** Does something once the scenes are there, which the first screen is a moment before. */
export const whenReady = (act: (real: Navigator) => void) => {
  if (navigator) act(navigator);
  else waiting.push(() => navigator && act(navigator));
};

/** What a screen can't do without has to be given. */
type Open = <Key extends SceneKey>(
  key: Key,
  ...given: {} extends ParamsOf<Key> ? [params?: ParamsOf<Key>] : [params: ParamsOf<Key>]
) => void;

type Opening = 'open' | 'replace' | 'reset';

const router: Navigator = {
  open: (key, params) => whenReady((real) => real.open(key, params)),
  pop: () => whenReady((real) => real.pop()),
  close: (key, isMeant) => whenReady((real) => real.close(key, isMeant)),
  closeScene: (id) => whenReady((real) => real.closeScene(id)),
  popTo: (key) => whenReady((real) => real.popTo(key)),
  refresh: (params) => whenReady((real) => real.refresh(params)),
  replace: (key, params) => whenReady((real) => real.replace(key, params)),
  reset: (key, params) => whenReady((real) => real.reset(key, params)),
  openDrawer: () => whenReady((real) => real.openDrawer()),
  closeDrawer: () => whenReady((real) => real.closeDrawer()),
  currentScene: () => navigator?.currentScene(),
  sceneId: () => navigator?.sceneId(),
  params: () => navigator?.params(),
  previousScene: () => navigator?.previousScene(),
  uncoveredScene: () => navigator?.uncoveredScene(),
};

/** Opens scenes by key, without importing the scene table. */
export const Router = router as Omit<Navigator, Opening> & Record<Opening, Open>;

/** Covers the app while a link or a notification is being followed. */
export const openLoadingScreen = () => {
  if (Router.currentScene() !== 'loadingScreen') Router.open('loadingScreen');
};

/** Closes the loading screen, and never anything else. */
export const closeLoadingScreen = () => Router.close('loadingScreen');
