import type { SceneKey, ScreenKey } from '@/core/sceneKeys';
import type { TextKey } from '@/i18n';

type SceneOptions = {
  /**
   * The title of the scene, as a translation key or a fixed text. The screen gets it as the prop
   * `title`.
   */
  title?: string;
  /** Whether the back button of this scene leads to the dashboard. */
  mainScene?: boolean;
  /** Whether the left button of the title bar opens the side menu instead of leading back. */
  onMenu?: boolean;
  hideTabBar?: boolean;
  drawerLocked?: boolean;
  /**
   * Whether this scene is a message to the user. A second message opens over the first one instead
   * of replacing it.
   */
  isMessage?: boolean;
  /**
   * Whether this is a form for a record. The form for another record opens over it instead of
   * replacing it.
   */
  isForm?: boolean;
  /**
   * Whether the screen needs a record as a parameter. If so, the router doesn't open it below
   * another scene of its stack, where it would have no record.
   */
  needsRecord?: boolean;
  /**
   * Whether the screen starts again after the user has left it. By default, the screens of tabs
   * keep their state.
   */
  resetsOnLeave?: boolean;
  /** Props that the screen gets each time it is opened. */
  params?: Record<string, unknown>;
};

export type Screen = SceneOptions & {
  kind: 'screen';
  key: ScreenKey;
};

/** A scene that contains others. `Keys` are the keys of the container and of all scenes in it. */
export type Container<Keys extends string = string> = SceneOptions & {
  kind: 'lightbox' | 'drawer' | 'stack' | 'tabs';
  key: Keys;
  children: Scene<Keys>[];
};

export type Scene<Keys extends string = string> = Screen | Container<Keys>;

/** A title in capitals must be a translation key, or it doesn't compile. */
type Titled<Title extends string> = SceneOptions & {
  title?: Title extends Uppercase<Title> ? TextKey | '' : Title;
};

export const screen = <Title extends string>(
  key: ScreenKey,
  options: Titled<Title> = {},
): Screen => ({ kind: 'screen', key, ...options });

const container =
  (kind: Container['kind']) =>
  <Own extends string, Inner extends string, Title extends string>(
    key: Own,
    children: Scene<Inner>[],
    options: Titled<Title> = {},
  ): Container<Own | Inner> => ({ kind, key, children, ...options });

export const lightbox = container('lightbox');
export const drawer = container('drawer');
export const tabs = container('tabs');
export const stack = container('stack');

export const initialChild = (parent: Container) => parent.children[0];

/**
 * The shortest path from a container down to a scene with this key, without the container itself.
 */
export function pathTo(from: Container, key: SceneKey): Scene[] | undefined {
  const wanted = key.replace(/^_/, '');
  let level: Scene[][] = from.children.map((child) => [child]);
  while (level.length) {
    const found = level.find((path) => path[path.length - 1].key === wanted);
    if (found) return found;
    level = level.flatMap((path) => {
      const last = path[path.length - 1];
      return last.kind === 'screen' ? [] : last.children.map((child) => [...path, child]);
    });
  }
  return undefined;
}
