/*
 * Drives the ordering screen in tests the way a customer would: opens it, presses rows and
 * buttons, and answers the scenes that it opens. Pickers and confirmations are not operated on
 * screen. Instead, the helpers take the top entry off `app.scenes` and use its params.
 * `setUpOrdering` registers a `beforeEach` hook, so it must be called outside the tests, and a
 * form must be open before the other helpers can find its rows.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { setUpSession, until } from '@/store/testing/session';
import type { Kind } from '../newOrder';
import { Booking } from '../OrderingScreen';

export const arabic = { id: 3, name: 'Arabiska', language: 'Arabiska', countries: ['SY', 'IQ'] };
export const albanian = { id: 1, name: 'Albanska', language: 'Albanska' };

/**
 * Calculated once when the module loads, from the clock at that moment.
 */
export const tomorrow = dayjs().add(1, 'day').format('YYYY-MM-DD');
export const tomorrowMorning = { dueDate: tomorrow, startTime: '08:00:00', endTime: '09:30:00' };

/** A customer who is signed in, with two languages to choose from. */
export const setUpOrdering = () => {
  const session = setUpSession({ user: 101 });
  beforeEach(() => {
    const payload = [albanian, arabic];
    session.store.dispatch({ type: 'LANGUAGES_SET_ALL_LANGUAGES', payload });
  });

  const open = (props = {}) => render(<Booking {...props} />, session.store);
  const openTab = (title: 'NORMAL_BOOKING' | 'ADVANCE_BOOKING') =>
    fireEvent.press(screen.getByRole('tab', { name: get(title) }));
  // The order matters: the row for the kind is looked up after the advanced tab has been opened.
  const openAdvanced = async (kind: Kind, props = {}) => {
    await open(props);
    await openTab('ADVANCE_BOOKING');
    await chooseKind(kind);
  };
  return { session, open, openTab, openAdvanced };
};

/**
 * If several buttons match, presses the last one. Without a match, the query itself throws.
 */
export const press = (name: string | RegExp) =>
  fireEvent.press(screen.getAllByRole('button', { name }).at(-1)!);

export const isShown = (name: string | RegExp) =>
  screen.queryAllByRole('button', { name }).length > 0;

/** Opens the picker of a row, and selects these choices. */
export const choose = async (row: string | RegExp, ...choices: object[]) => {
  await press(row);
  // Taking the scene off the stack closes the picker, so the next call finds its own scene on top.
  const { key, params = {} } = app.scenes.pop()!;
  // Pickers receive their callback under different names, either directly in the params or nested
  // in `pageParam`.
  const { selectionsHandler, onFinish } = params.pageParam ?? params;
  const select = selectionsHandler ?? onFinish;
  // The duration picker passes on a single value, the others a list, even for one choice.
  await act(() => select(key === 'selectDuration' ? choices[0] : choices));
};

export const chooseLanguage = (language: object) => choose(/^Select language/, language);

/** The row for the kind of order. Its title is the selected kind. */
const kindRow = /^(Select Booking Types|Multiple|Book for|Recurring)/;
export const chooseKind = (id: Kind) => choose(kindRow, { id, name: id });

export const selectType = (name: 'On-site') => fireEvent.press(screen.getByRole('radio', { name }));

export const submit = () => press('Create booking');

/** Waits until a scene has opened, closes it, and returns its params. */
const closeScene = async (key: string) => {
  // Waits inside `act`, so that state updates during the wait are applied before the test goes on.
  await act(() => until(() => app.scenes.at(-1)?.key === key));
  return app.scenes.pop()!.params!;
};
export const closeConfirmation = () => closeScene('bookingConfirmation');
export const closeMessage = () => closeScene('notificationModal');
