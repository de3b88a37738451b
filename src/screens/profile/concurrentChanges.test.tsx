/*
 * Checks that forms which edit the profile merge their change with one made elsewhere after the
 * form was filled in. Each entry of `forms` runs under each entry of `loadingProblems`: sign in,
 * fill in, change the server's data directly, submit, wait for a message, and compare what is
 * stored. The change elsewhere must come between filling in and submitting, or the case would not
 * test a conflict.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import type { ReactElement } from 'react';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { Config } from '@/core/config';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { setUpSession, until } from '@/store/testing/session';
import { SelectCustomerTypes } from '../booking-create/selection/SelectCustomerTypes';
import { SelectTranslatorLevels } from '../booking-create/selection/SelectTranslatorLevels';
import { BookingPreferences } from './BookingPreferences';
import { NotificationSoundsSetting } from './NotificationSoundsSetting';
import { Profile } from './Profile';
import { ProfileSettings } from './ProfileSettings';

// Forms that edit the profile must keep changes that were made on another device meanwhile. Add a
// row for each new form.

const session = setUpSession();
/**
 * The first is signed in unless a form names another `userId`. The second has the `customer_data`
 * that holds the required levels.
 */
const [samira, karin] = [201, 101];
/**
 * Matches both reads, that of the profile and that of the separate record of channels, so that
 * holding or failing them reaches a form whichever it uses.
 */
const READ = /^GET .*(users\/profile|notification-preference)/;

/**
 * Gives the server's record itself, so that assigning to its fields acts as the change from the
 * other device.
 */
const person = (id: number): any => session.server.data.people.find((each) => each.id === id)!;
const state = () => session.store.getState();
const idle = () => !state().user.loading && !state().user.isFetching && !state().languages.loading;
/**
 * Several buttons can bear the same name; this takes the one rendered last.
 */
const press = (name: string | RegExp) =>
  fireEvent.press(screen.getAllByRole('button', { name }).at(-1)!);
/**
 * Waits for the profile, so that the form is filled in from loaded data.
 */
const open = async (screens: ReactElement) => {
  await render(screens, session.store);
  await waitUntil(idle);
};
/**
 * Removes the scene as it reads its params. If none is open, this throws and the case fails here.
 */
const openedParams = () => app.scenes.pop()!.params!;
/**
 * Plays the part of the list that the form opens. `initialChoices` is read before the change
 * elsewhere and does not reflect it, so finishing with these choices and the new one must not undo
 * that change.
 */
const addChoice = (id: number) => {
  const { choices, onFinish, initialChoices } = openedParams();
  const chosen = choices.find((each: { id: number }) => each.id === id);
  return () => act(() => onFinish([...initialChoices, chosen]));
};
const preferenceEntry = (name: string) =>
  person(samira).user_notification_preference.find(
    ({ template }: any) => template.template_name === name,
  );
const arabic = { id: 3, name: 'Arabiska' };
const pair = (customer_type_id: number, language_id: number | null = null) => ({
  customer_type_id,
  language_id,
});

/**
 * `prepare` runs before the sign-in, so its data is in the first profile that is read. `stored` is
 * a function because it must look at the server after the submission, and some changes replace the
 * whole object.
 */
type Form = {
  userId?: number;
  brand?: object;
  prepare?: () => void;
  /** Fills in the form, and returns a function to submit it. */
  fillIn: () => Promise<() => unknown>;
  changeElsewhere: () => void;
  stored: () => unknown;
  expected: unknown;
};

/**
 * The keys complete the test's title.
 */
const forms: Record<string, Form> = {
  'notification switches': {
    async fillIn() {
      await open(<ProfileSettings />);
      await fireEvent.press(
        screen.getByRole('switch', { name: get('RECEIVE_NOTIFICATIONS_NIGHT') }),
      );
      return () => press(get('SUBMIT'));
    },
    // The form flips another field of the same record. Sending back the record as it was first
    // read would turn this one on again.
    changeElsewhere: () =>
      (person(samira).translator_notification_setting.notify_emergency = false),
    stored: () => person(samira).translator_notification_setting,
    expected: { notify: true, notify_emergency: false, notify_nighttime: true },
  },
  'notification channels': {
    async fillIn() {
      await open(<ProfileSettings />);
      await fireEvent.press(screen.getByRole('switch', { name: get('SEND_PUSH') }));
      return () => press(get('SUBMIT'));
    },
    changeElsewhere: () =>
      Object.assign(preferenceEntry('potential_booking'), { send_email: false }),
    stored: () => preferenceEntry('potential_booking'),
    expected: { send_email: false, send_push: false },
  },
  'notification channels in a record of their own': {
    brand: { ENV: 'ZEBAPP', NEW_NOTIFICATION_PREFERENCE: 'false' },
    async fillIn() {
      await open(<ProfileSettings />);
      await waitUntil(() => screen.queryByRole('switch', { name: get('PUSH') }));
      await fireEvent.press(screen.getByRole('switch', { name: get('PUSH') }));
      return () => press(get('SUBMIT'));
    },
    // Leaves push on as '1', so the expected '0' can come only from the form.
    changeElsewhere: () => (person(samira).preferences = { sendEmail: '0', sendPush: '1' }),
    stored: () => person(samira).preferences,
    expected: { sendEmail: '0', sendPush: '0' },
  },
  'notification sounds': {
    async fillIn() {
      await open(<NotificationSoundsSetting />);
      // Index 1 is the list for `potential_booking`, as the expected `['joy', 'drum']` shows.
      await fireEvent.press(screen.getAllByRole('radio', { name: 'Joy' })[1]);
      return () => press(get('SAVE'));
    },
    changeElsewhere: () =>
      Object.assign(preferenceEntry('emergency_potential_booking'), { android_sound_file: 'drum' }),
    stored: () =>
      ['potential_booking', 'emergency_potential_booking'].map(
        (name) => preferenceEntry(name).android_sound_file,
      ),
    expected: ['joy', 'drum'],
  },
  'declined customer types': {
    async fillIn() {
      await open(<BookingPreferences />);
      // `idle` can also hold before the types have been asked for, so the list must be filled too.
      await waitUntil(() => state().user.customerTypes.length && idle());
      await press(get('BLOCK_CUSTOMER_TYPE'));
      await press(get('ADD_CUSTOMER_TYPE'));
      return addChoice(2);
    },
    changeElsewhere: () => (person(samira).disallowed_customer_types = [pair(1)]),
    stored: () => person(samira).disallowed_customer_types,
    expected: [pair(1), pair(2)],
  },
  'declined municipalities': {
    async fillIn() {
      await open(<BookingPreferences />);
      await waitUntil(() => state().user.municipalities.length && idle());
      await press(get('BLOCK_MUNICIPALITY'));
      await press(get('ADD_MUNICIPALITY'));
      return addChoice(180);
    },
    changeElsewhere: () =>
      (person(samira).black_listed_municipalities = [{ municipality_id: 1480 }]),
    stored: () => person(samira).black_listed_municipalities,
    expected: [{ municipality_id: 1480 }, { municipality_id: 180 }],
  },
  'customer types declined for a language': {
    async fillIn() {
      await open(<SelectCustomerTypes language={arabic} />);
      await waitUntil(() => screen.queryByRole('checkbox', { name: /^Skola/ }));
      await fireEvent.press(screen.getByRole('checkbox', { name: /^Skola/ }));
      return () => press(get('DONE'));
    },
    // The form adds only `pair(3, 3)`. It may replace neither the other type of the same language
    // nor the entry without a language.
    changeElsewhere: () => (person(samira).disallowed_customer_types = [pair(1, 3), pair(2)]),
    stored: () => person(samira).disallowed_customer_types,
    expected: [pair(1, 3), pair(2), pair(3, 3)],
  },
  'last customer type declined for a language': {
    prepare: () => (person(samira).disallowed_customer_types = [pair(3, 3)]),
    async fillIn() {
      await open(
        <SelectCustomerTypes language={arabic} initialValue={[{ id: 3, name: 'Skola' }]} />,
      );
      await waitUntil(() => screen.queryByRole('checkbox', { name: /^Skola/ }));
      await fireEvent.press(screen.getByRole('checkbox', { name: /^Skola/ }));
      return () => press(get('DONE'));
    },
    // Adds to the list, so that `pair(3, 3)` is still there for the form to remove: only that pair
    // may go, not all entries of the language.
    changeElsewhere: () => person(samira).disallowed_customer_types.push(pair(1, 3)),
    stored: () => person(samira).disallowed_customer_types,
    expected: [pair(1, 3)],
  },
  'required interpreter levels': {
    userId: karin,
    prepare: () => (person(karin).customer_data.translator_levels_setting = [1]),
    async fillIn() {
      await open(<Profile />);
      await press(get('TRANSLATOR_LEVEL_SETTINGS'));
      const params = openedParams();
      // The profile screen served only to get the params. It goes, so that the checkboxes found
      // next belong to the selection alone.
      await screen.unmount();
      await open(<SelectTranslatorLevels {...(params as any)} />);
      await waitUntil(() => screen.queryAllByRole('checkbox').length > 2);
      await fireEvent.press(screen.getAllByRole('checkbox')[1]);
      return () => press(get('DONE'));
    },
    changeElsewhere: () => (person(karin).customer_data.translator_levels_setting = [1, 3]),
    stored: () => person(karin).customer_data.translator_levels_setting,
    expected: [1, 3, 2],
  },
};

/** How the profile loads between the change on the other device and the submission of the form. */
const loadingProblems: Record<string, (send: () => unknown) => Promise<unknown>> = {
  // The store already has the other device's change when the form is sent, but the form was filled
  // in without it.
  async 'is reloaded before the submission'(send) {
    await act(() => session.store.dispatch({ type: 'USER_GET_USER_DETAILS' }));
    await waitUntil(idle);
    await send();
  },
  async 'is still loading during the submission'(send) {
    const release = session.server.hold(READ);
    await act(() => session.store.dispatch({ type: 'USER_GET_USER_DETAILS' }));
    // Must come before the release; otherwise the reload could end first, and this would be the
    // case above.
    await send();
    await act(() => until(() => session.server.requests(READ).length > 1));
    release();
  },
  async 'fails to load once'(send) {
    // The first read is answered with an error, and the submission must still end in success.
    session.server.fail(READ, 500, {}, 1);
    await send();
  },
};

const { ENV, NEW_NOTIFICATION_PREFERENCE } = Config;

// A `brand` is written to the shared Config and would otherwise stay for the cases that follow.
// `void` keeps the callback from returning an object, which Jest does not accept.
afterEach(() => void Object.assign(Config, { ENV, NEW_NOTIFICATION_PREFERENCE }));

const messageType = () => app.scenes.at(-1)?.params?.notificationType;

describe.each(Object.entries(loadingProblems))('if the profile %s', (_, submitWith) => {
  test.each(Object.entries(forms))(
    'keeps the changes of both devices to the %s',
    async (_name, form) => {
      const { userId = samira, brand, prepare, fillIn, changeElsewhere, stored, expected } = form;
      Object.assign(Config, brand);
      prepare?.();
      await session.signIn(userId);
      const send = await fillIn();
      changeElsewhere();
      await submitWith(send);
      // Waits for a message of whatever type, so that a refusal fails in the next line with its
      // type and not as a timeout.
      await waitUntil(messageType);
      expect(messageType()).toBe('success');
      // Lists must match in full and in order, objects only in the fields that are named.
      if (Array.isArray(expected)) expect(stored()).toEqual(expected);
      else expect(stored()).toMatchObject(expected as object);
    },
  );
});
