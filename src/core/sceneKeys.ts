import type { Part } from '@/app/later';
import type { buildScenes } from '@/app/scenes';

/** What the app draws under a name that begins with a small letter is the screen of a scene. */
export type ScreenKey = Part & Uncapitalize<Part>;

/** A key of the scene table. A tab that is one screen is also opened by its key with an underscore before it. */
export type SceneKey = ReturnType<typeof buildScenes>['key'] | `_${ScreenKey}`;
