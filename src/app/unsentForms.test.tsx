import { setTimeout as sleep } from 'node:timers/promises';
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { hasUnsentInput } from '@/components/forms/drafts';
import { Platform } from 'react-native';
import { DOUBLE_TAP_MS } from '@/components/overlays/doubleTaps';
import { render } from '@/components/testing/render';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import { mockDevice } from '@/platform/testing/mockDevice';
import type { Booking } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import '@/store/testing/fastTimers';
import { setUpSession } from '@/store/testing/session';
import { daysFromToday, formatDateTime } from '../../dev-server/clock';
import { AppScenes } from './router/AppScenes';

const session = setUpSession();
const [KARIN, SAMIRA, YUSUF] = [101, 201, 202];
let booking: Booking;

const go = (step: () => unknown) => act(async () => void (await step()));
const renderApp = () => render(<AppScenes />, session.store);
beforeEach(async () => {
  // Test as Android: on iOS, the gesture for going back can't be rendered if a test starts several
  // scenes deep.
  jest.replaceProperty(Platform, 'OS', 'android');
  booking = await BookingApi.getBookingById(5036);
  await renderApp();
  await go(() => Router.reset('translatorMyBooking'));
});
afterEach(() => {
  Router.reset('root');
  jest.restoreAllMocks();
});

const signIn = async (id: number) => {
  await session.signIn(id);
  Router.reset('todaysDashboard');
};
const expireSession = async () => {
  session.store.dispatch({ type: 'AUTH_ON_LOGOUT' });
  await session.store.waitForAction('USER_LOGOUT');
};
const openForm = (key: SceneKey = 'reportExpense') =>
  go(() => Router.currentScene() !== key && Router.open(key, { booking }));
const write = (label: string, text: string) =>
  fireEvent.changeText(screen.getByLabelText(label), text);
const isShown = (text: string) => screen.queryAllByDisplayValue(text).length === 1;

describe('unsent forms', () => {
  beforeEach(async () => {
    await openForm();
    await write(get('AMOUNT'), '45');
  });

  test.each([
    ['another scene opens', () => Router.open('translatorMyBooking')],
    [
      'the user taps the tab that they are in',
      () => fireEvent.press(screen.getAllByRole('tab')[1]),
    ],
    [
      'the user joins a video meeting',
      () => {
        Router.reset('jitsi', { jitsiUrl: 'https://meet.example/1' });
        Router.reset('translatorMyBooking');
      },
    ],
    [
      'the session expires, and the same user signs in again',
      async () => {
        await expireSession();
        await signIn(SAMIRA);
      },
    ],
    [
      'Android recreates the window of the app',
      async () => {
        await screen.unmount();
        await renderApp();
      },
    ],
  ])('keeps the input of an unsent form when %s', async (_accident, happen) => {
    await go(happen);
    await openForm();
    expect(isShown('45')).toBe(true);
  });

  test('discards unsent input when the user goes back from a form', async () => {
    expect(hasUnsentInput()).toBe(true);
    await go(() => Router.pop());
    expect(hasUnsentInput()).toBe(false);
    await openForm();
    expect(isShown('45')).toBe(false);
  });

  const changeTenant = () => {
    const { tenant } = session.store.getState().user;
    session.store.dispatch({ type: 'USER_SET_TENANT', payload: { ...tenant, id: 2 } });
    Router.reset('todaysDashboard');
  };

  test.each([
    ['to another user', () => expireSession().then(() => signIn(YUSUF))],
    ['in another tenant', changeTenant],
  ])('never shows unsent input %s', async (_where, change) => {
    await go(change);
    await openForm();
    expect(isShown('45')).toBe(false);
  });

  test('discards the input of a sent form, even if another scene is open meanwhile', async () => {
    await go(() => Router.open('translatorMyBooking'));
    await go(() => Router.close('reportExpense', (params) => params.booking.id === booking.id));
    await openForm();
    expect(isShown('45')).toBe(false);
  });
});

test.each<[SceneKey, string, object, number?]>([
  ['sessionAndTravelTime', get('WRITE_COMMENT'), { isSessionTime: true }],
  ['travelTimeForm', get('COMMENT'), { mode: 'walking' }],
  ['editSessionTime', get('ENTER_COMMENT'), { sessionTime: '01:00:00' }],
  ['addressSelector', get('DESCRIPTION'), { subject: 'time' }],
  ['contactForm', get('MESSAGE'), {}],
  ['subConveyingService', get('MESSAGE_TO_BE_CONVEYED'), {}, KARIN],
  ['subTextTranslations', get('DESCRIPTION_OF_TEXT'), {}, KARIN],
  ['editBooking', get('MESSAGE_FOR_INTERPRETER'), {}, KARIN],
])(
  'keeps the input of the scene %s when the session expires',
  async (key, label, params, user = SAMIRA) => {
    const open = async () => {
      await go(() => signIn(user));
      await go(() => Router.open('subCalendar'));
      await go(() => Router.open(key, { booking, ...params } as never));
    };
    await open();
    await fireEvent.changeText(await screen.findByLabelText(label), 'Ring the bell');
    await go(expireSession);
    await open();
    expect(await screen.findByDisplayValue('Ring the bell')).toBeTruthy();
  },
);

test('keeps the changes to a booking when the user leaves during the upload of a file, and it fails', async () => {
  jest.spyOn(alerts, 'showAlert').mockImplementation((_title, _text, buttons) => {
    buttons?.at(-1)?.onPress?.();
  });
  await go(() => signIn(KARIN));
  const { id } = session.addBooking({ customer_id: KARIN });
  const pending = await BookingApi.getBookingById(id);
  const open = async () => {
    await go(() => Router.open('editBooking', { booking: pending }));
    await screen.findByRole('button', { name: get('SAVE') });
  };
  await open();
  await write(get('MESSAGE_FOR_INTERPRETER'), 'Ring the bell');
  await fireEvent.press(screen.getByRole('button', { name: get('CLICK_ICON_TO_UPLOAD_DOCUMENT') }));
  const { callback } = Router.params()!;
  await go(() => Router.close('documentPickerModal'));
  await go(() => callback({ uri: mockDevice.addFile('map.txt'), type: 'text/plain' }));

  const release = session.server.hold('PUT /storage');
  session.server.fail('PUT /storage', 500, {}, 1);
  await fireEvent.press(screen.getByRole('button', { name: get('SAVE') }));
  await waitFor(() => expect(session.requestLines('PUT /storage')).toHaveLength(1));
  await go(() => Router.pop());
  await go(release);
  await screen.findByText(get('NETWORK_ERROR'));
  await go(() => Router.pop());
  await open();
  expect(isShown('Ring the bell')).toBe(true);
});

test('clears the form for a new weekly schedule when the user leaves it', async () => {
  const openSchedule = () =>
    go(() => {
      session.store.dispatch({ type: 'AVAILABLETIME_RESET_SCHEDULE_FORM' });
      Router.open('addAvailabletime');
    });
  const monday = () => screen.getByRole('checkbox', { name: 'Monday' });
  await openSchedule();
  await fireEvent.press(monday());
  expect(monday()).toBeChecked();
  await fireEvent.press(screen.getByRole('button', { name: get('BACK') }));
  await openSchedule();
  expect(monday()).not.toBeChecked();
});

test('shows the saved notification settings when the user returns to them', async () => {
  const openSettings = async () => {
    await go(() => Router.open('profileSettings'));
    await screen.findAllByRole('switch');
  };
  const isOn = (name: RegExp) => screen.queryByRole('switch', { name, checked: true }) !== null;
  const [atNight, emergencies] = [/at night$/, /emergency bookings$/];
  await openSettings();
  expect([isOn(atNight), isOn(emergencies)]).toEqual([false, true]);
  await fireEvent.press(screen.getByRole('switch', { name: atNight }));
  await go(() => Router.open('translatorMyBooking'));

  const { translator_notification_setting: stored } = session.server.data.people.find(
    ({ id }) => id === SAMIRA,
  )!;
  stored.notify_emergency = false;
  await openSettings();
  await waitFor(() => expect([isOn(atNight), isOn(emergencies)]).toEqual([false, false]));
});

describe('form for unavailable time', () => {
  const stored = () => session.server.data.unavailableTimes;
  const open = async () => {
    await go(() => Router.open('subUnavailabletime'));
    await fireEvent.press(await screen.findByRole('button', { name: get('ADD') }));
  };
  const save = () => fireEvent.press(screen.getByRole('button', { name: get('SAVE') }));

  beforeEach(async () => {
    stored().length = 0;
    await open();
    await write(get('DESCRIPTION'), 'Dentist');
  });

  test('saves an unavailable time only once when it is sent again after a lost response', async () => {
    await session.sendWithLostResponse(/POST .*unavailable/, save);
    await screen.findByText(get('NETWORK_ERROR'));
    session.server.clearFaults();
    await go(() => Router.open('translatorMyBooking'));
    await open();
    expect(isShown('Dentist')).toBe(true);
    await save();
    await waitFor(() => expect(Router.currentScene()).toBe('subUnavailabletime'));
    expect(stored()).toHaveLength(1);
  });

  test('clears the form for unavailable time after it was saved in the background', async () => {
    const release = session.server.hold(/POST .*unavailable/);
    await save();
    await go(() => Router.open('translatorMyBooking'));
    await go(release);
    await waitFor(() => expect(hasUnsentInput()).toBe(false));
    await open();
    expect(isShown('Dentist')).toBe(false);
  });
});

describe('push notifications over an open form', () => {
  const openOffer = async (type: string, button: string, changes?: object) => {
    const offer = session.addBooking({ due: formatDateTime(daysFromToday(7)) });
    const data = { additionalData: { type, payload: { id: offer.id, changes } } };
    await go(() => session.store.dispatch({ type: 'APP_ON_OPEN_NOTIFICATION', data }));
    await press(button);
    return offer;
  };
  const press = async (name: string) => {
    await screen.findByRole('button', { name });
    // Wait: a scene ignores presses right after it has opened, as they may be the second one of a
    // double tap.
    await act(() => sleep(DOUBLE_TAP_MS));
    await fireEvent.press(screen.getByRole('button', { name }));
  };

  test('keeps an unsent form when a push notification opens a changed offer over it', async () => {
    await openForm();
    await write(get('AMOUNT'), '45');
    const changes = { duration: { from: 60, to: 90 } };
    await openOffer('booking-updated-potential-booking', get('DETAILS'), changes);
    expect(Router.currentScene()).toBe('bookingDetailsModal');
    await go(() => Router.pop());
    expect(isShown('45')).toBe(true);
  });

  test('returns to an unsent form after the user has accepted an offer from a notification', async () => {
    jest.spyOn(alerts, 'showAlert').mockImplementation((_title, _text, buttons) => {
      buttons?.at(-1)?.onPress?.();
    });
    await openForm('feedback');
    await write(get('OTHER_COMMENTS'), 'She came early');
    const offer = await openOffer('potential-booking', get('ACCEPT_BOOKING'));
    await press(get('OK'));
    expect(offer.translator_id).toBe(SAMIRA);
    expect(isShown('She came early')).toBe(true);
  });
});
