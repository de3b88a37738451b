import type { Part } from '@/app/later';
import type { buildScenes } from '@/app/scenes';

/** What the app draws under a name that begins with a small letter is the screen of a scene. */
export type ScreenKey = Part & Uncapitalize<Part>;

/** A key of the scene table. A tab that is one screen is also opened by its key with an underscore before it. */
export type SceneKey = ReturnType<typeof buildScenes>['key'] | `_${ScreenKey}`;

export type SceneParams = Record<string, any>;

type Screens = typeof import('@/app/home') & typeof import('@/app/rest');

type PropsOf<Screen> = Screen extends () => any
  ? { [name: string]: never }
  : Screen extends (props: infer Props) => any
    ? Props
    : never;

/** What a scene is opened with: the properties of its screen. One that holds others hands it on. */
export type ParamsOf<Key> = Key extends `_${infer Tab}`
  ? ParamsOf<Tab>
  : Key extends ScreenKey
    ? PropsOf<Screens[Key]>
    : SceneParams;
