import equal from 'fast-deep-equal';
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { deriveForm, createForm, type Form } from '@/components';
import { AppStore } from '@/core/appStore';
import type { ServiceError } from '@/core/http/serviceError';
import { hashOf } from '@/core/hashOf';
import { Router } from '@/core/router';
import type { ScreenKey } from '@/core/sceneKeys';
import * as formStorage from '@/platform/formStorage';
import { secureStorage } from '@/platform/secureStorage';
import {
  isRejectedByServer,
  closeIfInFront,
  settled,
  showMessage,
  waitUntilRestored,
  useRunOnce,
  type Settled,
} from '@/store/kit';

/*
 * Registration forms survive reloads and restarts: users leave them to read their mail or to look
 * up a cost centre. The form that was open last is opened again.
 */

/** How long an unsent form is kept. */
const MAX_AGE_MS = 24 * 60 * 60 * 1000;

type OpenForm = { scene: ScreenKey; token?: string; at: number };
type StoredForm<Fields> = { owner: number; fields: Partial<Fields>; at: number };

const OPEN_FORM_KEY = 'VANTOREL.FORM';
/**
 * The storage for the tokens of mailed links. Encrypted where possible: with the token, anyone
 * could register in the user's name.
 */
const tokenStorage = secureStorage ?? formStorage;

const formKey = (scene: ScreenKey, token?: string) =>
  `@VANTOREL:FORM.${scene}${token ? '.LINK' : ''}`;

/** Reads a stored value. Undefined if there is none, or if it is too old or unreadable. */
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
 * The form that is already stored as the open one, so that it isn't stored again at every change.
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

/** Call this when the user has left or sent the form, so that it isn't reopened after a restart. */
export const forgetOpenForm = () => {
  openForm = undefined;
  ignoreFailure(tokenStorage.removeItem(OPEN_FORM_KEY));
};

/** Leaves the form, which then isn't reopened after a restart. */
export const leaveForm = () => {
  forgetOpenForm();
  Router.pop();
};

/** Reopens the form that was open when the app was closed. */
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
  /** Fields that are never stored, such as passwords. */
  unsavedFields?: readonly (keyof Fields)[];
};

export type PersistedForm<Fields extends object> = Form<Fields> & {
  /** Empties the form and deletes it from the device. Call it after the form was sent. */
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
      setForm({
        ...baseForm,
        forget() {
          const names = Object.keys(baseForm.get());
          baseForm.set({
            ...Object.fromEntries(names.map((name) => [name, undefined])),
            ...defaults,
          });
          ignoreFailure(formStorage.removeItem(key));
          forgetOpenForm();
        },
      });
    });
    return () => {
      isUnmounted = true;
      unsubscribe();
    };
  }, [scene, token, defaults, unsavedFields]);
  return form;
}

/** One page of a form, with its own required fields. */
export const useFormStep = <Fields extends object>(
  form: Form<Fields>,
  missingIn: Form<Fields>['missingIn'],
) => useState(() => deriveForm(form, { missingIn }))[0];

const noChoices: readonly never[] = [];

/**
 * Loads the choices that belong to an id, such as the departments of an organisation. Returns them,
 * and a function that retries after a failure. The function returns undefined if a newer request
 * has started meanwhile.
 */
export function useChoices<Choice>(
  load: (id: number) => Promise<Choice[]>,
  id: number | null,
  delay = 0,
): [readonly Choice[], () => Promise<Settled<readonly Choice[]> | undefined>] {
  const [loaded, setLoaded] = useState<{ id: number; choices: readonly Choice[] }>();
  const choices = loaded && loaded.id === id ? loaded.choices : noChoices;
  const latestRequest = useRef(0);
  useEffect(() => () => void (latestRequest.current = -1), []);

  const request = async (): Promise<Settled<readonly Choice[]> | undefined> => {
    if (id === null || choices.length) return { ok: true, data: choices };
    const requestNumber = ++latestRequest.current;
    const result = await settled(load)(id);
    if (result.ok) setLoaded({ id, choices: result.data });
    return requestNumber === latestRequest.current ? result : undefined;
  };
  const loadFirst = useEffectEvent(() => void request());
  useEffect(() => {
    const timer = setTimeout(() => loadFirst(), delay);
    return () => clearTimeout(timer);
  }, [id, delay]);
  return [choices, request];
}

type SubmitOptions = {
  /** Called if a request got no response. Checks whether the server has saved the form. */
  wasSaved?: () => Promise<boolean>;
  /** The data that is sent. Compared with unconfirmed requests, to recognise a retry. */
  request?: object;
  /** Called on success. The form is closed afterwards, unless the user has left it meanwhile. */
  onDone?: () => void;
  onFailure?: (failure: ServiceError) => void;
};

const warn = ({ message }: ServiceError) => showMessage('warning', message);

/**
 * Sends a form, ignoring double taps. If a response was lost, checks whether the form was saved.
 */
export function useFormSubmit() {
  const { isRunning: isSending, runOnce } = useRunOnce();
  const mayBeSaved = useRef(false);
  /** Requests that got no response, and may have been saved. */
  const unconfirmedRequests = useRef<unknown[]>([]);

  const sendOrVerify = async (
    sendRequest: () => Promise<unknown>,
    { wasSaved, request }: SubmitOptions,
  ) => {
    const result = await settled(sendRequest)();
    if (result.ok || !wasSaved) return result;
    if (!isRejectedByServer(result.failure)) {
      mayBeSaved.current = true;
      unconfirmedRequests.current.push(request);
    }
    if (!mayBeSaved.current) return result;
    const check = await settled(wasSaved)();
    if (!check.ok) return result;
    if (check.data) {
      // The server may have saved an earlier version: it is only a success if that had the same
      // data.
      const isUnchanged = unconfirmedRequests.current.every((each) => equal(each, request));
      return isUnchanged ? check : result;
    }
    unconfirmedRequests.current = [];
    return result;
  };

  /** Returns whether the form was sent and closed. */
  const send = async (
    sendRequest: () => Promise<unknown>,
    { onDone, onFailure = warn, ...verification }: SubmitOptions,
  ) => {
    const scene = Router.sceneId();
    const result = await runOnce(() => sendOrVerify(sendRequest, verification));
    if (!result) return false;
    if (!result.ok) {
      onFailure(result.failure);
      return false;
    }
    onDone?.();
    return closeIfInFront(scene);
  };
  return { isSending, send };
}
