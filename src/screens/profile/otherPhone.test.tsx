/*
 * Puts each form of a table through three kinds of bad timing, and checks that what was chosen
 * here and what another phone changed meanwhile both end up at the agency. One table tells how a
 * form is filled, what the other phone does and what should be kept; the other tells what happens
 * to the reading of the record around the press. The test at the end runs them in every
 * combination. Its order counts: the server's data is prepared before the sign-in, the form is
 * filled before the foreign change, and the last press comes after it.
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
import { ProfileSettings } from './NotificationSettings';
import { NotificationSoundsSetting } from './NotificationSounds';
import { Profile } from './Profile';

// Every form that is filled from the profile, while another phone changes that: a new one gets a row.

const session = setUpSession();
const [samira, karin] = [201, 101];
/**
 * Bound to GET, so that holding or failing these reads leaves the saving request of the form
 * alone.
 */
const READ = /^GET .*(users\/profile|notification-preference)/;

/**
 * Gives the server's own record, so a change made through it stays unknown to the phone until that
 * reads again.
 */
const person = (id: number): any => session.server.data.people.find((each) => each.id === id)!;
const state = () => session.store.getState();
const idle = () => !state().user.loading && !state().user.isFetching && !state().languages.loading;
const press = (name: string | RegExp) =>
  fireEvent.press(screen.getAllByRole('button', { name }).at(-1)!);
const open = async (screens: ReactElement) => {
  await render(screens, session.store);
  await waitUntil(idle);
};
/** Of the scene that was opened last. */
const opened = () => app.scenes.pop()!.params!;
/**
 * The list it hands over is made of the choices the picker was opened with, plus one. What the
 * other phone adds in between is therefore missing from it, and the page has to bring the two
 * together.
 */
const chooseToo = (id: number) => {
  const { choices, onFinish, initialChoices } = opened();
  const chosen = choices.find((each: { id: number }) => each.id === id);
  return () => act(() => onFinish([...initialChoices, chosen]));
};
const entryOf = (name: string) =>
  person(samira).user_notification_preference.find(
    ({ template }: any) => template.template_name === name,
  );
const arabic = { id: 3, name: 'Arabiska' };
const pair = (customer_type_id: number, language_id: number | null = null) => ({
  customer_type_id,
  language_id,
});

type Form = {
  who?: number;
  edition?: object;
  /** What the agency has before the form opens. */
  begin?: () => void;
  /** Comes as far as its last press, which it gives. */
  fill: () => Promise<() => unknown>;
  /** What another phone makes of the record meanwhile. */
  change: () => void;
  /** What the agency then has, and what it should. */
  kept: () => unknown;
  wanted: unknown;
};

const forms: Record<string, Form> = {
  'what one is told of': {
    async fill() {
      await open(<ProfileSettings />);
      await fireEvent.press(
        screen.getByRole('switch', { name: get('RECEIVE_NOTIFICATIONS_NIGHT') }),
      );
      return () => press(get('SUBMIT'));
    },
    // A neighbouring field of the same setting: sending the form as it was filled would bring back
    // the old notify_emergency.
    change: () => (person(samira).translator_notification_setting.notify_emergency = false),
    kept: () => person(samira).translator_notification_setting,
    wanted: { notify: true, notify_emergency: false, notify_nighttime: true },
  },
  'by which channels': {
    async fill() {
      await open(<ProfileSettings />);
      await fireEvent.press(screen.getByRole('switch', { name: get('SEND_PUSH') }));
      return () => press(get('SUBMIT'));
    },
    change: () => Object.assign(entryOf('potential_booking'), { send_email: false }),
    kept: () => entryOf('potential_booking'),
    wanted: { send_email: false, send_push: false },
  },
  'by which channels, in a record of their own': {
    edition: { ENV: 'ZEBAPP', NEW_NOTIFICATION_PREFERENCE: 'false' },
    async fill() {
      await open(<ProfileSettings />);
      await waitUntil(() => screen.queryByRole('switch', { name: get('PUSH') }));
      await fireEvent.press(screen.getByRole('switch', { name: get('PUSH') }));
      return () => press(get('SUBMIT'));
    },
    change: () => (person(samira).preferences = { sendEmail: '0', sendPush: '1' }),
    kept: () => person(samira).preferences,
    wanted: { sendEmail: '0', sendPush: '0' },
  },
  'by which sounds': {
    async fill() {
      await open(<NotificationSoundsSetting />);
      // The second Joy belongs to potential_booking, as the wanted list shows: joy there, and the
      // other phone's drum in the other entry.
      await fireEvent.press(screen.getAllByRole('radio', { name: 'Joy' })[1]);
      return () => press(get('SAVE'));
    },
    change: () =>
      Object.assign(entryOf('emergency_potential_booking'), { android_sound_file: 'drum' }),
    kept: () =>
      ['potential_booking', 'emergency_potential_booking'].map(
        (name) => entryOf(name).android_sound_file,
      ),
    wanted: ['joy', 'drum'],
  },
  'whom an interpreter declines': {
    async fill() {
      await open(<BookingPreferences />);
      // The types must have come before the picker opens. From an empty list chooseToo would find
      // nothing and hand over undefined.
      await waitUntil(() => state().user.customerTypes.length && idle());
      await press(get('BLOCK_CUSTOMER_TYPE'));
      await press(get('ADD_CUSTOMER_TYPE'));
      return chooseToo(2);
    },
    change: () => (person(samira).disallowed_customer_types = [pair(1)]),
    kept: () => person(samira).disallowed_customer_types,
    wanted: [pair(1), pair(2)],
  },
  'where an interpreter doesn’t go': {
    async fill() {
      await open(<BookingPreferences />);
      await waitUntil(() => state().user.municipalities.length && idle());
      await press(get('BLOCK_MUNICIPALITY'));
      await press(get('ADD_MUNICIPALITY'));
      return chooseToo(180);
    },
    change: () => (person(samira).black_listed_municipalities = [{ municipality_id: 1480 }]),
    kept: () => person(samira).black_listed_municipalities,
    wanted: [{ municipality_id: 1480 }, { municipality_id: 180 }],
  },
  'whom an interpreter declines in a language': {
    async fill() {
      await open(<SelectCustomerTypes language={arabic} />);
      await waitUntil(() => screen.queryByRole('checkbox', { name: /^Skola/ }));
      await fireEvent.press(screen.getByRole('checkbox', { name: /^Skola/ }));
      return () => press(get('DONE'));
    },
    // Replacing the whole list would lose both of these, and replacing just the part for language
    // 3 would still lose pair(1, 3).
    change: () => (person(samira).disallowed_customer_types = [pair(1, 3), pair(2)]),
    kept: () => person(samira).disallowed_customer_types,
    wanted: [pair(1, 3), pair(2), pair(3, 3)],
  },
  'the last whom an interpreter declines in a language': {
    // Goes with initialValue below: the box starts ticked, the press clears it, and the form is
    // left without a choice. That must take away pair(3, 3) but not the pair(1, 3) added
    // meanwhile.
    begin: () => (person(samira).disallowed_customer_types = [pair(3, 3)]),
    async fill() {
      await open(
        <SelectCustomerTypes language={arabic} initialValue={[{ id: 3, name: 'Skola' }]} />,
      );
      await waitUntil(() => screen.queryByRole('checkbox', { name: /^Skola/ }));
      await fireEvent.press(screen.getByRole('checkbox', { name: /^Skola/ }));
      return () => press(get('DONE'));
    },
    change: () => person(samira).disallowed_customer_types.push(pair(1, 3)),
    kept: () => person(samira).disallowed_customer_types,
    wanted: [pair(1, 3)],
  },
  'whom a customer asks for': {
    who: karin,
    begin: () => (person(karin).customer_data.translator_levels_setting = [1]),
    async fill() {
      await open(<Profile />);
      await press(get('TRANSLATOR_LEVEL_SETTINGS'));
      const params = opened();
      await screen.unmount();
      await open(<SelectTranslatorLevels {...(params as any)} />);
      await waitUntil(() => screen.queryAllByRole('checkbox').length > 2);
      await fireEvent.press(screen.getAllByRole('checkbox')[1]);
      return () => press(get('DONE'));
    },
    // The form knows of [1] and adds 2. Merged into the [1, 3] of the agency, that gives [1, 3,
    // 2].
    change: () => (person(karin).customer_data.translator_levels_setting = [1, 3]),
    kept: () => person(karin).customer_data.translator_levels_setting,
    wanted: [1, 3, 2],
  },
};

/** What becomes of the phone's look at the record, from the change on to the press. */
const troubles: Record<string, (send: () => unknown) => Promise<unknown>> = {
  async 'is loaded anew under it'(send) {
    // Reads the record again while the filled form is still open, so the new values mustn't wipe
    // out the choice not yet sent.
    await act(() => session.store.dispatch({ type: 'USER_GET_USER_DETAILS' }));
    await waitUntil(idle);
    await send();
  },
  async 'comes late'(send) {
    // Held until after the press, so the form is sent while the phone still has the record from
    // before the change.
    const arrive = session.server.hold(READ);
    await act(() => session.store.dispatch({ type: 'USER_GET_USER_DETAILS' }));
    await send();
    await act(() => until(() => session.server.requests(READ).length > 1));
    arrive();
  },
  async 'can’t be read at first'(send) {
    // One failure, so that a further read can succeed and the form still gets saved.
    session.server.fail(READ, 500, {}, 1);
    await send();
  },
};

const { ENV, NEW_NOTIFICATION_PREFERENCE } = Config;
// Config is one object shared by the tests, and a row's edition would otherwise carry over to the
// next.
afterEach(() => void Object.assign(Config, { ENV, NEW_NOTIFICATION_PREFERENCE }));

/**
 * Looks at the top scene, which is why opened takes pickers off: undefined means no message yet.
 */
const isTold = () => app.scenes.at(-1)?.params?.notificationType;

describe.each(Object.entries(troubles))('where the profile %s,', (_, meet) => {
  test.each(Object.entries(forms))('%s is as both phones want it', async (_name, form) => {
    const { who = samira, edition, begin, fill, change, kept, wanted } = form;
    Object.assign(Config, edition);
    begin?.();
    await session.signIn(who);
    const send = await fill();
    change();
    await meet(send);
    await waitUntil(isTold);
    expect(isTold()).toBe('success');
    // Lists are compared whole, since an entry too many or a lost one is the very thing to find.
    // Objects are compared by the named keys, as the stored entries have more, such as their
    // template.
    if (Array.isArray(wanted)) expect(kept()).toEqual(wanted);
    else expect(kept()).toMatchObject(wanted as object);
  });
});
