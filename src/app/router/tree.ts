import type { SceneKey, ScreenKey } from '@/core/sceneKeys';
import type { TextKey } from '@/i18n';

type SceneOptions = {
  /** Translation key or fixed text, given to the screen as its property `title`. */
  title?: string;
  /** The frame's back handling returns from here to the dashboard. */
  mainScene?: boolean;
  /** The left button of its frame opens the menu; otherwise it leads back. */
  onMenu?: boolean;
  hideTabBar?: boolean;
  /** The side menu can't be opened here. */
  drawerLocked?: boolean;
  /** A message or a question. Another one opens over it. */
  isMessage?: boolean;
  /** A form for a record. The form for another record opens over it. */
  isForm?: boolean;
  /** It shows the record that it was opened with, so it is never put under another scene by itself. */
  needsRecord?: boolean;
  /** Fixed properties of the screen. */
  params?: Record<string, unknown>;
};

export type Screen = SceneOptions & {
  kind: 'screen';
  key: ScreenKey;
};

/** `Keys` are its own and those of all scenes in it. */
export type Container<Keys extends string = string> = SceneOptions & {
  kind: 'lightbox' | 'drawer' | 'stack' | 'tabs';
  key: Keys;
  children: Scene<Keys>[];
};

export type Scene<Keys extends string = string> = Screen | Container<Keys>;

/** What is written like a key has a text, or it doesn't compile. */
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

/** What a container shows when it is entered. */
export const initialChild = (parent: Container) => parent.children[0];

/** The way down to the nearest scene of that key, the scenes below `from` only; breadth first. */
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
