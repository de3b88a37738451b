import type { ParamsOf, SceneKey, SceneParams } from './sceneKeys';

type Navigator = {
  /**
   * Opens the scene with this key. If several stacks contain one, the current stack takes
   * precedence.
   */
  open(key: SceneKey, params?: SceneParams): void;
  pop(): void;
  /**
   * Closes an overlay or a scene in the current stack, even if others cover it. With `isTarget`,
   * closes the scene whose parameters match, also in other tabs, and discards its drafts.
   */
  close(key: SceneKey, isTarget?: (params: SceneParams) => boolean): void;
  /** Closes the scene with this `sceneId()`, even if others cover it. */
  closeScene(id: string): void;
  /** Closes the form with this `id` wherever it is open, and discards its draft. */
  closeForm(id: string): void;
  popTo(key: SceneKey): void;
  refresh(params: SceneParams): void;
  replace(key: SceneKey, params?: SceneParams): void;
  /** Closes all scenes and opens this one. */
  reset(key: SceneKey, params?: SceneParams): void;
  openDrawer(): void;
  closeDrawer(): void;
  /**
   * The key of the current scene. Tabs that consist of one screen have an underscore before their
   * key.
   */
  currentScene(): string | undefined;
  /**
   * A unique id of the current scene, which changes when the same scene is opened again. While a
   * message covers a scene, this is still the id of that scene.
   */
  sceneId(): string | undefined;
  params(): SceneParams | undefined;
  /** The scene under the current overlay. Without an overlay, the scene that was shown before. */
  previousScene(): string | undefined;
  /** The key of the scene under all overlays. */
  uncoveredScene(): string | undefined;
};

let navigator: Navigator | undefined;
const waitingCalls: ((navigator: Navigator) => void)[] = [];

/** Sets the navigator when the navigation is ready, and runs the calls that have waited for it. */
export const plugInNavigator = (next: Navigator | undefined) => {
  navigator = next;
  if (next) for (const call of waitingCalls.splice(0)) call(next);
};

/** Runs a function as soon as the navigation is ready: after the first screen has rendered. */
export const whenReady = (call: (navigator: Navigator) => void) => {
  if (navigator) call(navigator);
  else waitingCalls.push(call);
};

/** Opens a scene. Doesn't compile without the parameters that its screen requires. */
type Open = <Key extends SceneKey>(
  key: Key,
  ...given: {} extends ParamsOf<Key> ? [params?: ParamsOf<Key>] : [params: ParamsOf<Key>]
) => void;

type Opening = 'open' | 'replace' | 'reset';

const router: Navigator = {
  open: (key, params) => whenReady((ready) => ready.open(key, params)),
  pop: () => whenReady((ready) => ready.pop()),
  close: (key, isTarget) => whenReady((ready) => ready.close(key, isTarget)),
  closeScene: (id) => whenReady((ready) => ready.closeScene(id)),
  closeForm: (id) => whenReady((ready) => ready.closeForm(id)),
  popTo: (key) => whenReady((ready) => ready.popTo(key)),
  refresh: (params) => whenReady((ready) => ready.refresh(params)),
  replace: (key, params) => whenReady((ready) => ready.replace(key, params)),
  reset: (key, params) => whenReady((ready) => ready.reset(key, params)),
  openDrawer: () => whenReady((ready) => ready.openDrawer()),
  closeDrawer: () => whenReady((ready) => ready.closeDrawer()),
  currentScene: () => navigator?.currentScene(),
  sceneId: () => navigator?.sceneId(),
  params: () => navigator?.params(),
  previousScene: () => navigator?.previousScene(),
  uncoveredScene: () => navigator?.uncoveredScene(),
};

/** Opens scenes by their key, without importing the scenes. */
export const Router = router as Omit<Navigator, Opening> & Record<Opening, Open>;

/** Whether an overlay is open, such as a form or a message. */
export const isAppCovered = () => Router.currentScene() !== Router.uncoveredScene();

/** Covers the app while a link or a notification is being opened. */
export const openLoadingScreen = () => {
  if (Router.currentScene() !== 'loadingScreen') Router.open('loadingScreen');
};

export const closeLoadingScreen = () => Router.close('loadingScreen');
