import equal from 'fast-deep-equal';
import { useEffect, useState } from 'react';
import { createForm, type Form } from '@/components';
import { AppStore } from '@/core/appStore';
import { askFirst } from '@/core/askFirst';
import { hashOf } from '@/core/hashOf';
import { Router } from '@/core/router';
import type { ScreenKey } from '@/core/sceneKeys';
import { get } from '@/i18n';
import { pushHistoryEntry } from '@/platform/backKey';
import * as formStorage from '@/platform/formStorage';
import { secureStorage } from '@/platform/secureStorage';
import { waitUntilRestored } from '@/store/kit';

// Registration forms are stored on the device, because users leave them to read their mail or to
// look up a cost centre. After a restart, the app opens the form that was open last.

const MAX_AGE_MS = 24 * 60 * 60 * 1000;

type OpenForm = { scene: ScreenKey; token?: string; at: number };
type StoredForm<Fields> = { owner: number; fields: Partial<Fields>; at: number };

const OPEN_FORM_KEY = 'VANTOREL.FORM';
/**
 * Stores the token of a mailed link, encrypted where possible: anyone with this token could
 * register as the user.
 */
const tokenStorage = secureStorage ?? formStorage;

const formKey = (scene: ScreenKey, token?: string) =>
  `@VANTOREL:FORM.${scene}${token ? '.LINK' : ''}`;

/** Returns undefined for values that are too old or unreadable. */
const readStored = async <Value extends { at: number }>(
  storage: Pick<typeof formStorage, 'getItem'>,
  key: string,
): Promise<Value | undefined> => {
  try {
    const value = JSON.parse((await storage.getItem(key)) ?? 'null');
    return value && Date.now() - value.at < MAX_AGE_MS ? value : undefined;
  } catch {
    return undefined;
  }
};
const ignoreFailure = (write: Promise<void>) => void write.catch(() => {});

/**
 * The scene and token that are already stored under `OPEN_FORM_KEY`: changes of the form needn't
 * store them again.
 */
let openForm: string | undefined;

const rememberOpenForm = (scene: ScreenKey, token = '') => {
  const form = `${scene} ${token}`;
  if (openForm === form) return;
  openForm = form;
  ignoreFailure(
    tokenStorage.setItem(OPEN_FORM_KEY, JSON.stringify({ scene, token, at: Date.now() })),
  );
};

/** Forgets which form is open, so that it isn't reopened when the app restarts. */
export const forgetOpenForm = () => {
  openForm = undefined;
  ignoreFailure(tokenStorage.removeItem(OPEN_FORM_KEY));
};

/** The forms on the mounted screens, by scene, except for those of mailed links. */
const mountedForms = new Map<string | undefined, PersistedForm<any>>();

/**
 * Leaves a registration and deletes its input, which the next user of the device must not see. Asks
 * first if there is any. The form of a mailed link keeps its input: only this link opens it again.
 */
export const leaveForm = () => {
  const form = mountedForms.get(Router.currentScene());
  const leave = () => {
    form?.forget();
    forgetOpenForm();
    Router.pop();
  };
  if (!form?.hasInput()) return leave();
  // The browser's back button has used up a history entry. Add it again if the user stays.
  askFirst(get('LEAVE_REGISTRATION'), leave, { isDestructive: true, onNo: pushHistoryEntry });
};

export async function reopenForm() {
  await waitUntilRestored();
  const last = await readStored<OpenForm>(tokenStorage, OPEN_FORM_KEY);
  if (!last) return;
  if (AppStore.getState().user.isSignedIn) forgetOpenForm();
  else Router.open(last.scene, { token: last.token });
}

type Options<Fields> = {
  scene: ScreenKey;
  /** The token of the link that opened the form. Another link starts with an empty form. */
  token?: string;
  defaults: Fields;
  /** Fields that must not be stored on the device, such as passwords. */
  unsavedFields?: readonly (keyof Fields)[];
};

export type PersistedForm<Fields extends object> = Form<Fields> & {
  /** Whether the user has entered anything, also before a restart. */
  hasInput(): boolean;
  /** Empties the form, and deletes it from the device. */
  forget(): void;
};

/** A form that is stored on the device. Returns undefined until it has been read. */
export function usePersistedForm<Fields extends object>(options: Options<Fields>) {
  const [{ scene, token, defaults, unsavedFields }] = useState({ unsavedFields: [], ...options });
  const [form, setForm] = useState<PersistedForm<Fields>>();

  useEffect(() => {
    const key = formKey(scene, token);
    const owner = hashOf(token);
    let isUnmounted = false;
    let unsubscribe = () => {};

    void readStored<StoredForm<Fields>>(formStorage, key).then((stored) => {
      if (isUnmounted) return;
      const baseForm = createForm({ ...defaults, ...(stored?.owner === owner && stored.fields) });
      unsubscribe = baseForm.subscribe(() => {
        const fields = Object.entries(baseForm.get()).filter(
          ([name]) => !unsavedFields.includes(name as keyof Fields),
        );
        const text = JSON.stringify({ owner, fields: Object.fromEntries(fields), at: Date.now() });
        ignoreFailure(formStorage.setItem(key, text));
        rememberOpenForm(scene, token);
      });
      if (token) rememberOpenForm(scene, token);
      const persistedForm: PersistedForm<Fields> = {
        ...baseForm,
        hasInput: () =>
          Object.entries(baseForm.get()).some(
            ([name, value]) => value && !equal(value, defaults[name as keyof Fields]),
          ),
        forget() {
          const names = Object.keys(baseForm.get());
          baseForm.set({
            ...Object.fromEntries(names.map((name) => [name, undefined])),
            ...defaults,
          });
          ignoreFailure(formStorage.removeItem(key));
          forgetOpenForm();
        },
      };
      setForm(persistedForm);
      if (!token) mountedForms.set(scene, persistedForm);
    });
    return () => {
      isUnmounted = true;
      unsubscribe();
      if (!token) mountedForms.delete(scene);
    };
  }, [scene, token, defaults, unsavedFields]);
  return form;
}
