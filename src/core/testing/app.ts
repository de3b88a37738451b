/*
 * Importing this module plugs a fake store and a fake navigator into the app, so that tests can
 * inspect what the code did. Dispatched actions are recorded by type only and never change
 * `state`, which tests set themselves. The navigator works on `app.scenes`, a stack whose last
 * element is the scene in front.
 */
import { plugInStore, type Action } from '../appStore';
import { plugInNavigator } from '../router';
import type { SceneParams } from '../sceneKeys';

type Navigator = NonNullable<Parameters<typeof plugInNavigator>[0]>;

/** Replaces the store and the navigation in tests, and records actions and open scenes. */
export const app = {
  actions: [] as string[],
  scenes: [] as { key: string; params?: SceneParams }[],
  state: { user: { language: 'en' }, app: {}, languages: { allLanguages: [] } } as Record<
    string,
    any
  >,
  // Empties the arrays in place, so references to them stay valid. `state` is left as it is.
  reset() {
    app.actions.length = 0;
    app.scenes.length = 0;
  },
};

plugInStore({
  getState: () => app.state as any,
  dispatch: ({ type }: Action) => app.actions.push(type),
});

const messages = ['notificationModal', 'bookingNotificationModal', 'editedBookingModal'];

/**
 * Ids go by object identity: two scenes with the same key and params get different ids, and a
 * scene keeps its id while its object lives.
 */
const ids = new WeakMap<object, string>();
const idOf = (scene: object) => {
  if (!ids.has(scene)) ids.set(scene, `scene ${Math.random()}`);
  return ids.get(scene);
};

const open = (key: string, params?: SceneParams) => void app.scenes.push({ key, params });

export const navigator = {
  open,
  replace: open,
  reset(key, params) {
    app.scenes.length = 0;
    open(key, params);
  },
  pop: () => void app.scenes.pop(),
  close(key, isTarget = () => true) {
    const index = app.scenes.findIndex(
      (scene) => scene.key === key && isTarget(scene.params ?? {}),
    );
    if (index >= 0) app.scenes.splice(index, 1);
  },
  closeScene(id) {
    const index = app.scenes.findIndex((scene) => idOf(scene) === id);
    if (index >= 0) app.scenes.splice(index, 1);
  },
  /**
   * Closes the scene with this `formId`. If there is none, closes the scene in front, unless that
   * one has a `formId`.
   */
  closeForm(id) {
    // Messages don't count as the scene in front. With a form of `formId` 7 under a
    // notificationModal, closing 7 removes the form and leaves the message, while closing 8 does
    // nothing.
    const front = app.scenes.findLast(({ key }) => !messages.includes(key));
    const form =
      app.scenes.findLast(({ params }) => params?.formId === id) ??
      (front?.params?.formId ? undefined : front);
    if (form) app.scenes.splice(app.scenes.indexOf(form), 1);
  },
  popTo(key) {
    const index = app.scenes.findLastIndex((scene) => scene.key === key);
    // Cutting the array closes all scenes above the last one with this key. Without a match,
    // nothing closes.
    if (index >= 0) app.scenes.length = index + 1;
  },
  refresh(params) {
    const scene = app.scenes.at(-1);
    // Changes the scene object instead of replacing it, which would give the scene a new id.
    if (scene) scene.params = { ...scene.params, ...params };
  },
  currentScene: () => app.scenes.at(-1)?.key,
  previousScene: () => app.scenes.at(-2)?.key,
  // Skips every key that ends in "Modal", whereas `sceneId` skips only the three in `messages`.
  uncoveredScene: () => app.scenes.findLast(({ key }) => !key.endsWith('Modal'))?.key,
  sceneId() {
    const scene = app.scenes.findLast(({ key }) => !messages.includes(key));
    return scene && idOf(scene);
  },
  params: () => app.scenes.at(-1)?.params,
} as Partial<Navigator> as Navigator;

plugInNavigator(navigator);
