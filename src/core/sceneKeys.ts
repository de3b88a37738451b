import type { Part } from '@/app/lazyPart';
import type { buildScenes } from '@/app/scenes';

/** What the app draws under a name that begins with a small letter is the screen of a scene. */
export type ScreenKey = Part & Uncapitalize<Part>;

/** A key of the scene table. A tab that is one screen is also opened by its key with an underscore before it. */
export type SceneKey = ReturnType<typeof buildScenes>['key'] | `_${ScreenKey}`;

export type SceneParams = Record<string, any>;

type Screens = typeof import('@/app/mainScreens') & typeof import('@/app/otherScreens');

type PropsOf<Screen> = Screen extends () => any
  ? { [name: string]: never }
  : Screen extends (props: infer Props) => any
    ? Props
    : never;

type ParamsIn<First> = First extends ScreenKey ? PropsOf<Screens[First]> : SceneParams;

/** What a scene is opened with: the properties of its screen, or of the first one of a stack. */
export type ParamsOf<Key extends string> = Key extends `_${infer Tab}`
  ? ParamsIn<Tab>
  : ParamsIn<Key extends ScreenKey ? Key : `sub${Capitalize<Key>}`>;
