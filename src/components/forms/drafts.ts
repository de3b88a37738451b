import { NavigationContext, NavigationRouteContext } from '@react-navigation/native';
import { use, useEffect, useState } from 'react';
import { AppStore } from '@/core/appStore';
import type { SceneParams } from '@/core/sceneKeys';
import type { Form } from './form';

type Draft = { form: Form<any>; scene?: string; params?: SceneParams };

/**
 * Unsent forms, by account, tenant and subject. They are kept outside of the screens, because a
 * screen can be unmounted while the user is writing: another scene opens, the session expires, or
 * Android recreates the app's window.
 */
const drafts = new Map<string, Draft>();

/** The forms that are open now. A form can be open in several scenes, for example in two tabs. */
const openForms = new Set<{ formId: string; sceneId: string }>();

type Options = {
  /** Keeps the draft when the user goes back, as messengers do. */
  isKeptOnBack?: boolean;
};

/**
 * Returns the form of a screen: a new one, or the draft that the user has left. The draft is
 * discarded when the user goes back, and after the form was sent. `subject` names the form and its
 * record, such as "feedback 42".
 */
export function useDraft<Fields extends object>(
  subject: string,
  create: () => Form<Fields>,
  { isKeptOnBack = false }: Options = {},
) {
  const navigation = use(NavigationContext);
  const route = use(NavigationRouteContext);
  const [key] = useState(() => {
    const { userDetails, tenant } = AppStore.getState().user;
    return `${userDetails?.id} ${tenant.id} ${subject}`;
  });
  const save = (form: Form<Fields>) =>
    void drafts.set(key, { form, scene: route?.name, params: route?.params as SceneParams });
  const [form, setForm] = useState((): Form<Fields> => {
    const restored = restore(drafts.get(key)?.form, create());
    save(restored);
    return restored;
  });

  useEffect(() => {
    if (isKeptOnBack) return;
    return navigation?.addListener('beforeRemove', ({ data: { action } }) => {
      if (action.type === 'GO_BACK' || action.type === 'POP') drafts.delete(key);
    });
  }, [navigation, key, isKeptOnBack]);

  const sceneId = route?.key;
  useEffect(() => {
    if (!sceneId) return;
    const opened = { formId: form.id, sceneId };
    openForms.add(opened);
    return () => void openForms.delete(opened);
  }, [form, sceneId]);

  return {
    form,
    /**
     * Replaces the form by an empty one, for the next order. The old form stays unchanged: the
     * confirmation still shows its values while closing.
     */
    replaceForm(next: Form<Fields>) {
      save(next);
      setForm(next);
    },
    /**
     * Call this after the form was sent, so that the screen opens with an empty form the next time.
     */
    discard: () => void drafts.delete(key),
  };
}

/**
 * Gives the draft the current rules and defaults, because its record may have changed. Keeps the
 * draft object: a file picker that is still open adds its file to it.
 */
const restore = <Fields extends object>(draft: Form<Fields> | undefined, fresh: Form<Fields>) => {
  if (!draft) return fresh;
  const { missingIn, isLocked, warnIfLocked, fills } = fresh;
  Object.assign(draft, { missingIn, isLocked, warnIfLocked, fills });
  draft.setDefaults(fresh.get());
  return draft;
};

export const scenesOfForm = (id: string) =>
  [...openForms].flatMap(({ formId, sceneId }) => (formId === id ? sceneId : []));

export const discardDraft = (formId: string) => {
  for (const [key, { form }] of drafts) if (form.id === formId) drafts.delete(key);
};

/** Discards the drafts of a scene. With `isTarget`, only those whose parameters match. */
export const discardDrafts = (
  scene: string,
  isTarget: (params: SceneParams) => boolean = () => true,
) => {
  for (const [key, draft] of drafts)
    if (draft.scene === scene && isTarget(draft.params ?? {})) drafts.delete(key);
};

/** Whether a restart of the app would lose something that the user has entered. */
export const hasUnsentInput = () =>
  [...drafts.values()].some(({ form }) => Object.keys(form.changes()).length > 0);

export const discardAllDrafts = () => drafts.clear();
