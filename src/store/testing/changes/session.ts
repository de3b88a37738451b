import { setTimeout as sleep } from 'node:timers/promises';
import type { ActionType } from '@/core/actionTypes';
import { client } from '@/core/http/client';
import { app } from '@/core/testing/app';
import { plugInToast } from '@/core/toast';
import * as alerts from '@/platform/alert';
import { setUpSession, until } from '../session';

/** Runs timers 500 times faster, except for the timeouts of requests. */
const startTimer = setTimeout;
globalThis.setTimeout = ((act: () => void, ms = 0) =>
  startTimer(act, ms < 10_000 ? ms / 500 : ms)) as typeof setTimeout;

export const session = setUpSession();

export const KARIN = 101;
export const SAMIRA = 201;

/** An action that changes something on the server. */
export type TestedAction = {
  userId: number;
  /** Adds the records that the action needs to the server, and returns the action's payload. */
  createPayload: () => unknown;
  fields?: object;
};

export const byCustomer = (createPayload: () => unknown, fields?: object): TestedAction => ({
  userId: KARIN,
  createPayload,
  fields,
});

export const byInterpreter = (createPayload: () => unknown, fields?: object): TestedAction => ({
  userId: SAMIRA,
  createPayload,
  fields,
});

let runningRequests = 0;
client.interceptors.request.use((request) => {
  runningRequests += 1;
  return request;
});
client.interceptors.response.use(
  (response) => {
    runningRequests -= 1;
    return response;
  },
  (failure) => {
    runningRequests -= 1;
    throw failure;
  },
);

export const shownSpinners = () =>
  Object.entries(session.store.getState()).flatMap(([module, state]) =>
    Object.entries(state)
      .filter(([field, value]) => value === true && /loading|fetching/i.test(field))
      .map(([field]) => `${module}.${field}`),
  );

/** Waits until no request is running, and no more actions are dispatched. */
export const waitUntilIdle = async () => {
  let idleTurns = 0;
  let lastCount = -1;
  for (let turn = 0; idleTurns < 5 && turn < 1500; turn += 1) {
    await sleep(4);
    const count = session.store.dispatched.length;
    const isBusy = runningRequests > 0 || shownSpinners().length > 0 || count !== lastCount;
    idleTurns = isBusy ? 0 : idleTurns + 1;
    lastCount = count;
  }
};

export const send = async (action: object) => {
  session.store.dispatch({ ...action } as never);
  await waitUntilIdle();
};

/** Sends actions that a tested action depends on. Returns the state after them. */
export const stateAfter = async (...actions: object[]) => {
  for (const action of actions) await send(action);
  return session.store.getState();
};

const toasts: string[] = [];

beforeAll(() => {
  plugInToast(() => toasts.push('success'));
  jest.spyOn(alerts, 'showAlert').mockImplementation((_title, _text, buttons) => {
    if (!buttons) toasts.push('warning');
    buttons?.at(-1)?.onPress?.();
  });
});

/** Returns the kinds of messages that the user has seen: true for success, false for an error. */
export const shownOutcomes = () => {
  const messages = app.scenes.flatMap(({ params }) => params?.notificationType ?? []);
  return [...new Set([...toasts, ...messages].map((each) => each === 'success'))];
};

export const openScenes = () => app.scenes.map(({ key }) => key);
export const isFormOpen = () => openScenes().slice(0, 2).join() === 'dashboard,form';

/** Resets app and server, and opens the form from which the action is sent. Returns the action. */
export const openForm = async (type: ActionType, tested: TestedAction) => {
  await session.reset(tested.userId);
  const action = { type, payload: await tested.createPayload(), ...tested.fields };
  await waitUntilIdle();
  app.reset();
  toasts.length = 0;
  app.scenes.push({ key: 'dashboard' }, { key: 'form' });
  return action;
};

/** Matches requests that change something, but not the uploads and validations before them. */
export const changeRequests = /^(POST|PUT|DELETE) (?!.*(storage|\/validate))|markasread/;

/**
 * Sends an action whose response is lost. All reads fail as well, so that the app can't check
 * whether the request has arrived.
 */
export const sendWithLostResponse = async (action: object) => {
  const { server } = session;
  const count = server.requests(changeRequests).length;
  server.dropResponses(changeRequests);
  const release = server.hold(changeRequests);
  session.store.dispatch({ ...action } as never);
  await until(() => server.requests(changeRequests).length > count);
  server.fail(/^GET (?!.*settings)/, 0);
  release();
  await waitUntilIdle();
  expect(shownSpinners()).toEqual([]);
  server.clearFaults();
  // Close the message about the failure, so that the form is in front again.
  app.scenes.splice(2);
  toasts.length = 0;
};

/** All data of the server, without times, keys and paths, which differ from run to run. */
export const serverData = () => {
  const { tokens: _tokens, files: _files, pushes: _pushes, ...data } = session.server.data;
  const simplify = (_field: string, value: unknown) =>
    typeof value === 'string' && /[-:]/.test(value) ? '' : value;
  return Object.entries(data).flatMap(([name, list]) =>
    [list].flat().map((each) => `${name} ${JSON.stringify(each, simplify)}`),
  );
};
