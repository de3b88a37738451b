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
  whenRestored,
  type Settled,
} from '@/store/kit';

/*
 * Whoever registers goes to their mail, looks up a cost centre, reloads the page. What they typed is
 * there when they come back, and so is the form that they were in.
 */

/** How long it waits for them. */
const DAY = 24 * 60 * 60 * 1000;

type Opened = { scene: ScreenKey; token?: string; at: number };
type Kept<Fields> = { owner: number; fields: Partial<Fields>; at: number };

const OPENED = 'VANTOREL.FORM';
/** A link's token lets its holder register in somebody's name. */
const hidden = secureStorage ?? formStorage;

const itemOf = (scene: ScreenKey, token?: string) =>
  `@VANTOREL:FORM.${scene}${token ? '.LINK' : ''}`;

/** What can't be kept, or read again, is typed anew. */
const read = async <Value extends { at: number }>(
  storage: Pick<typeof formStorage, 'getItem'>,
  key: string,
): Promise<Value | undefined> => {
  try {
    const value = JSON.parse((await storage.getItem(key)) ?? 'null');
    return value && Date.now() - value.at < DAY ? value : undefined;
  } catch {
    return undefined;
  }
};
const unwatched = (write: Promise<void>) => void write.catch(() => {});

/** The form that the device knows to be open. */
let opened: string | undefined;

const noteOpened = (scene: ScreenKey, token = '') => {
  const form = `${scene} ${token}`;
  if (opened === form) return;
  opened = form;
  unwatched(hidden.setItem(OPENED, JSON.stringify({ scene, token, at: Date.now() })));
};

/** Its user leaves the form: a restart doesn't lead back to it. */
export const forgetOpenForm = () => {
  opened = undefined;
  unwatched(hidden.removeItem(OPENED));
};

/** Opens the form again in which the app was closed. */
export async function reopenForm() {
  await whenRestored();
  const last = await read<Opened>(hidden, OPENED);
  if (!last) return;
  if (AppStore.getState().user.isSignedIn) forgetOpenForm();
  else Router.open(last.scene, { token: last.token });
}

type Options<Fields> = {
  scene: ScreenKey;
  /** Of the link that the form was opened by: another link's form starts empty. */
  token?: string;
  start: Fields;
  /** Never written down. */
  secrets?: readonly (keyof Fields)[];
};

export type PersistedForm<Fields extends object> = Form<Fields> & {
  /** It was sent: it is empty again, here and on the device. */
  forget(): void;
};

/** A form that its user finds as they left it; undefined for the moment until that is known. */
export function usePersistedForm<Fields extends object>(options: Options<Fields>) {
  const [{ scene, token, start, secrets }] = useState({ secrets: [], ...options });
  const [form, setForm] = useState<PersistedForm<Fields>>();

  useEffect(() => {
    const key = itemOf(scene, token);
    const owner = hashOf(token);
    let isOver = false;
    let stop = () => {};

    void read<Kept<Fields>>(formStorage, key).then((kept) => {
      if (isOver) return;
      const record = createForm({ ...start, ...(kept?.owner === owner && kept.fields) });
      stop = record.subscribe(() => {
        const fields = Object.entries(record.get()).filter(
          ([name]) => !secrets.includes(name as keyof Fields),
        );
        const text = JSON.stringify({ owner, fields: Object.fromEntries(fields), at: Date.now() });
        unwatched(formStorage.setItem(key, text));
        noteOpened(scene, token);
      });
      if (token) noteOpened(scene, token);
      setForm({
        ...record,
        forget() {
          const names = Object.keys(record.get());
          record.set({ ...Object.fromEntries(names.map((name) => [name, undefined])), ...start });
          unwatched(formStorage.removeItem(key));
          forgetOpenForm();
        },
      });
    });
    return () => {
      isOver = true;
      stop();
    };
  }, [scene, token, start, secrets]);
  return form;
}

/** One page of a form, with what that has to hold before it is left. */
export const useFormStep = <Fields extends object>(
  form: Form<Fields>,
  missingIn: Form<Fields>['missingIn'],
) => useState(() => deriveForm(form, { missingIn }))[0];

const none: readonly never[] = [];

/**
 * What belongs to that id, asked for at once and, where that failed, again by whoever wants to choose.
 * What belonged to another id is gone with it. Only who asked last, and is still there, gets an answer.
 */
export function useChoices<Choice>(
  load: (id: number) => Promise<Choice[]>,
  id: number | null,
  wait = 0,
): [readonly Choice[], () => Promise<Settled<readonly Choice[]> | undefined>] {
  const [found, setFound] = useState<{ of: number; choices: readonly Choice[] }>();
  const choices = found && found.of === id ? found.choices : none;
  const turn = useRef(0);
  useEffect(() => () => void (turn.current = -1), []);

  const ask = async (): Promise<Settled<readonly Choice[]> | undefined> => {
    if (id === null || choices.length) return { ok: true, answer: choices };
    const mine = ++turn.current;
    const settling = await settled(load)(id);
    if (settling.ok) setFound({ of: id, choices: settling.answer });
    return mine === turn.current ? settling : undefined;
  };
  const start = useEffectEvent(() => void ask());
  useEffect(() => {
    const timer = setTimeout(() => start(), wait);
    return () => clearTimeout(timer);
  }, [id, wait]);
  return [choices, ask];
}

type Ends = {
  /** Looks whether it came all the same: an answer can be lost, now or at an earlier try. */
  isThere?: () => Promise<boolean>;
  /** What is sent: where that was corrected since a try that may have come, it isn't what is there. */
  sent?: object;
  /** After this the form closes, unless its user has left it meanwhile. */
  onDone?: () => void;
  onFailure?: (failure: ServiceError) => void;
};

const warn = ({ message }: ServiceError) => showMessage('warning', message);

/** Sends a form, once at a time. What was typed stays until the back-end has it. */
export function useFormSubmit() {
  const [isSending, setSending] = useState(false);
  const isUnderWay = useRef(false);
  const mayBeThere = useRef(false);
  /** Those of which nobody knows whether they came. */
  const tries = useRef<unknown[]>([]);

  const ask = async (request: () => Promise<unknown>, { isThere, sent }: Ends) => {
    const settling = await settled(request)();
    if (settling.ok || !isThere) return settling;
    if (!isRejectedByServer(settling.failure)) {
      mayBeThere.current = true;
      tries.current.push(sent);
    }
    const looked = mayBeThere.current && (await settled(isThere)());
    if (!looked || !looked.ok) return settling;
    if (looked.answer) return tries.current.every((each) => equal(each, sent)) ? looked : settling;
    tries.current = [];
    return settling;
  };

  const send = async (
    request: () => Promise<unknown>,
    { onDone, onFailure = warn, ...search }: Ends,
  ) => {
    if (isUnderWay.current) return;
    isUnderWay.current = true;
    setSending(true);
    const form = Router.sceneId();
    const settling = await ask(request, search);
    isUnderWay.current = false;
    setSending(false);
    if (!settling.ok) return onFailure(settling.failure);
    onDone?.();
    closeIfInFront(form);
  };
  return { isSending, send };
}
