import type { PartName } from '@/app/lazyPart';
import type { buildScenes } from '@/app/scenes';

/**
 * The names of the scenes' screens. Unlike other lazy-loaded components, they begin with a
 * lower-case letter.
 */
export type ScreenKey = PartName & Uncapitalize<PartName>;

/**
 * A key from src/app/scenes.tsx. Tabs that consist of one screen can also be opened with an
 * underscore before their key.
 */
export type SceneKey = ReturnType<typeof buildScenes>['key'] | `_${ScreenKey}`;

export type SceneParams = Record<string, any>;

type Screens = typeof import('@/app/mainScreens') & typeof import('@/app/otherScreens');

type PropsOf<Screen> = Screen extends () => any
  ? { [name: string]: never }
  : Screen extends (props: infer Props) => any
    ? Props
    : never;

type ParamsOfScreen<Key> = Key extends ScreenKey ? PropsOf<Screens[Key]> : SceneParams;

/**
 * The parameters of a scene. `_surveys`: props of the screen `surveys`. `inbox`, a stack: props of
 * its first screen, `subInbox`. Other keys: props of the screen with that name.
 */
export type ParamsOf<Key extends string> = Key extends `_${infer Tab}`
  ? ParamsOfScreen<Tab>
  : ParamsOfScreen<Key extends ScreenKey ? Key : `sub${Capitalize<Key>}`>;
