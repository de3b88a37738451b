import { writeFileSync } from 'node:fs';
import { setTimeout as sleep } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import type { ActionType } from '@/core/actionTypes';
import { dayjs } from '@/core/dates';
import { client } from '@/core/http/client';
import { app } from '@/core/testing/app';
import { plugInToast } from '@/core/toast';
import * as alerts from '@/platform/alert';
import { mockDevice } from '@/platform/testing/mockDevice';
import { daysFromToday, formatDateTime } from '../../dev-server/clock';
import { sessionEndLoadActions } from './bookings/sagas/reloadLists';
import { modules } from './modules';
import { bookingChange } from './testing/bookingChange';
import { setUpSession, until } from './testing/session';

// Every action that changes something on the server is tested here with the same faults: a double
// tap, an empty response, a lost response, and a change of account. Add a row for each new action.

const withoutRow: ActionType[] = [
  // Actions that only load or validate something, or are a step of another action.
  'GET_BOOKING_BY_ID',
  'BOOKING_VALIDATE_BOOKING',
  'BOOKING_VALIDATE_EDIT_BOOKING',
  'GET_WORD_COUNT',
  'GET_BOOKING_ISSUE_BY_ID',
  'GET_INBOX_BY_ID',
  'USER_GET_PAYROLL_PDF',
  'BLOG_GET_BLOG',
  'CONVEY_BOOKING_CANCEL_BOOKING',
  'CONVEY_BOOKING_CREATE_BOOKING',
  'BOOKING_END_SESSION',
  // Actions that no screen dispatches.
  'BOOKING_ACCEPT_SESSION_TIME',
  'BOOKING_ADD_EXPENSE_ATTACHMENT',
  // Tested in languageLine.test.ts: after the order, this action waits for the interpreter.
  'LANGUAGE_LINE_CONFIRM_BOOKING',
  // Sends an email: the app can't check whether it has arrived.
  'CONTACTS_SEND_INQUIRY',
];

/** Runs timers 500 times faster, except for the timeouts of requests. */
const startTimer = setTimeout;
globalThis.setTimeout = ((act: () => void, ms = 0) =>
  startTimer(act, ms < 10_000 ? ms / 500 : ms)) as typeof setTimeout;

const [samira, karin] = [201, 101];
const session = setUpSession();

const day = formatDateTime(daysFromToday(4, '00:00')).slice(0, 10);
const due = `${day} 10:00:00`;
const order = {
  type: 'phone',
  is_immediate: 0,
  from_language_id: 3,
  to_language_id: 72,
  date: day,
  time: '10:15:00',
  duration: 45,
};
const convey = { message: 'Hej', phone: '0701234567', email: '', additional_info: null, files: [] };
const messageOrder = { ...order, type: 'convey', convey };
const { to_language_id: _none, ...instead } = { ...messageOrder, duration: 30 };
const translationOrder = { ...order, type: 'text_translation', additional_text: 'Hej' };

/** Adds a booking of the customer Karin. Returns a copy, as the screens have it. */
const book = (changes: object = {}) => {
  const booking = session.addBooking({ due, customer_id: karin, ...changes });
  return JSON.parse(JSON.stringify(booking)) as { id: number; [field: string]: any };
};
const pastBooking = (status_id = 4) =>
  book({
    status_id,
    translator_id: samira,
    type: 'physical',
    pays_travel: true,
    due: dayjs().subtract(64, 'minutes').format('YYYY-MM-DD HH:mm:ss'),
  });
const findTranslation = (matches: (text: any, booking: any) => unknown) =>
  session.server.data.bookings.find(
    (each) => each.text_translation && matches(each.text_translation, each),
  )!;

const priced = () => {
  const seen = findTranslation(({ cost }) => cost !== '0.00');
  return { booking_id: seen.id, text_translation_id: seen.text_translation!.id, seen };
};
const finished = () => findTranslation((_text, { status_id }) => status_id === 4);

const timeOf = (booking: { id: number }) => ({
  booking,
  bookingId: booking.id,
  session_time: '01:10:00',
  break_minutes: null,
  comment: '',
});
const journeyOf = ({ id }: { id: number }) => ({
  by_user_id: samira,
  entity_id: id,
  entity_type: 'bookings',
  travel_distance: 0,
  travel_time: 40,
  traveled_by: 'transit',
  comment: '',
  manual: true,
});
const feeOf = ({ id }: { id: number }) => ({
  bookingId: id,
  type: 'inconvenience-travel-time-fee',
  name: 'Restid',
  description: '',
  price: 90,
  quantity: 1.5,
  unit: 'h',
});
const ticket = { type_id: 1, amount: '35.5', vat_amount: '2', vat_rate: 6, notes: 'Bus' };
const period = {
  translator_id: samira,
  address: '',
  unavailable_from: `${day} 00:00:00`,
  unavailable_until: `${day} 23:00:00`,
  description: 'Semester',
  booking_types: ['all'],
};
const hours = { start_time: '08:00:00', end_time: '12:00:00', booking_types: ['phone'] };
const schedule = {
  start_date: day,
  end_date: '2030-02-01',
  translatorSchedule: { Monday: { active: true, day_schedule: [hours] } },
};
const location = { from: '2030-01-01 00:00:00', to: '2030-01-05 00:00:00', city: 'Umeå' };

const picked = () => {
  const uri = `${mockDevice.documents}/me.jpg`;
  writeFileSync(fileURLToPath(uri), 'A picture');
  return { uri, type: 'image/jpeg', name: 'me.jpg' };
};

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

const busyFlags = () =>
  Object.entries(session.store.getState()).flatMap(([name, state]) =>
    Object.entries(state)
      .filter(([flag, value]) => value === true && /loading|fetching/i.test(flag))
      .map(([flag]) => `${name}.${flag}`),
  );

/** Waits until no request is running, and no more actions are dispatched. */
const waitUntilIdle = async () => {
  let idleTurns = 0;
  let lastCount = -1;
  for (let turn = 0; idleTurns < 5 && turn < 1500; turn += 1) {
    await sleep(4);
    const count = session.store.dispatched.length;
    const isBusy = runningRequests > 0 || busyFlags().length > 0 || count !== lastCount;
    idleTurns = isBusy ? 0 : idleTurns + 1;
    lastCount = count;
  }
};

const send = async (action: object) => {
  session.store.dispatch({ ...action } as never);
  await waitUntilIdle();
};

/** Dispatches what the tested action needs first. Returns the state after that. */
const prepare = async (...needed: object[]) => {
  for (const action of needed) await send(action);
  return session.store.getState();
};

const expenseOn = (booking: { id: number }) => ({
  booking,
  param: { ...ticket, attachments: [picked()] },
});
const expenseOf = async (booking: { id: number }) => {
  const { bookings } = await prepare(
    { type: 'BOOKING_ADD_EXPENSE', payload: expenseOn(booking) },
    { type: 'BOOKING_GET_EXPENSES', payload: booking.id },
  );
  return { booking, expense: bookings.expenses[0] };
};

type Row = [userId: number, payload: () => unknown, more?: object];

const rows: Partial<Record<ActionType, Row>> = {
  BOOKING_CREATE_BOOKING: [karin, () => order],
  BOOKING_CREATE_CONVEYING_BOOKING: [karin, () => messageOrder],
  BOOKING_CREATE_TEXT_BOOKING: [karin, () => ({ ...translationOrder, toLanguages: [{ id: 72 }] })],
  BOOKING_CREATE_MULTIPLE_BOOKING: [karin, () => ({ bookings: [order] })],
  BOOKING_CREATE_RECURRING_BOOKING: [
    karin,
    () => ({
      ...order,
      repeat_frequency: 'daily',
      start_on_date: day,
      end_on_date: day,
      recurring_dates: [day],
    }),
  ],
  BOOKING_UPDATE_BOOKING: [
    karin,
    async () => {
      const booking = book();
      await prepare({ type: 'BOOKING_GET_MY_BOOKING' });
      return bookingChange(booking, { duration: 75 });
    },
  ],
  BOOKING_UPDATE_PHYSICAL_VIDEO: [
    karin,
    () => ({ id: book({ type: 'video_physical' }).id, address: 'Storgatan 1' }),
  ],
  BOOKING_CANCEL_BOOKING: [karin, book],
  CANCEL_BOOKING_AND_CREATE_CONVEY_BOOKING: [
    karin,
    () => {
      const currentBooking = book();
      return { newBooking: { booking_id: currentBooking.id, data: instead }, currentBooking };
    },
  ],
  BOOKING_ACCEPT_PRICE_TEXT_BOOKING: [karin, priced],
  BOOKING_REJECT_PRICE_TEXT_BOOKING: [karin, priced],

  GET_BOOKINGS_CONFLICT_WITH_BOOKING: [samira, book],
  BOOKING_ACCEPT_BOOKING: [samira, book],
  BOOKING_REJECT_BOOKING: [samira, book],
  BOOKING_RESERVE_BOOKING: [
    samira,
    async () => {
      const { bookings } = await prepare({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
      return bookings.missedBookings.find(({ reserved }) => !reserved);
    },
  ],
  BOOKING_UNRESERVE_BOOKING: [
    samira,
    async () => {
      const { bookings } = await prepare({ type: 'BOOKING_GET_POTENTIAL_BOOKING' });
      return bookings.missedBookings.find(({ reserved }) => reserved);
    },
  ],
  BOOKING_REJECT_PLANNED_BOOKING: [
    202,
    () => ({ booking: book({ status_id: 15, planned_translator_id: 202 }) }),
  ],
  BOOKING_START_CONVEY: [
    samira,
    () => book({ type: 'convey', convey, translator_id: samira, status_id: 2 }),
  ],
  BOOKING_END_CONVEY: [
    samira,
    () => ({
      id: book({ type: 'convey', convey, translator_id: samira, status_id: 3 }).id,
      type: 'convey',
      job_done: 1,
    }),
  ],
  BOOKING_SUBMIT_FILES_TEXT_BOOKING: [
    samira,
    () => {
      const booking = findTranslation(
        (_text, { translator_id, status_id }) => translator_id === samira && status_id === 2,
      );
      const { id } = booking.text_translation!;
      const work = { files: [], translated_text: 'Hej', words_amount: 1 };
      return { id, booking: { ...booking }, submission_type: 'submited_for_review', ...work };
    },
  ],
  REQUEST_RESUBMIT_FILE: [
    karin,
    () => {
      const { text_translation } = finished();
      text_translation!.can_resubmit_file = false;
      return text_translation!.id;
    },
  ],

  BOOKING_SESSION_TIME: [samira, () => pastBooking(3)],
  BOOKING_UPDATE_SESSION_TIME: [samira, () => timeOf(pastBooking())],
  BOOKING_GET_COSTING: [
    karin,
    () => {
      const booking = pastBooking();
      return { booking, sessionTime: timeOf(booking) };
    },
  ],
  BOOKING_CUSTOMER_ESCAPED: [samira, () => pastBooking(3)],
  BOOKING_TRANSLATOR_ESCAPED: [karin, () => pastBooking(3)],
  BOOKING_SEND_TRAVEL_TIME: [samira, () => ({ travelTime: journeyOf(pastBooking()) })],
  BOOKING_EDIT_TRAVEL_TIME: [
    samira,
    async () => {
      const booking = pastBooking();
      const travelTime = journeyOf(booking);
      await prepare({ type: 'BOOKING_SEND_TRAVEL_TIME', payload: { travelTime } });
      const { id } = session.server.data.bookings.at(-1)!.travel_time!;
      return { travelTime: { ...travelTime, id, travel_time: 50 } };
    },
  ],
  BOOKING_SAVE_SESSION_AND_TRAVEL_TIME: [
    samira,
    () => {
      const booking = pastBooking();
      const parts = { travelTime: journeyOf(booking), inconvenienceTime: feeOf(booking) };
      return { booking, sessionTime: timeOf(booking), ...parts };
    },
  ],
  BOOKING_ADD_EXPENSE: [samira, () => expenseOn(pastBooking())],
  BOOKING_EDIT_SINGLE_EXPENSE: [
    samira,
    async () => {
      const saved = await expenseOf(pastBooking());
      const change = expenseOn(saved.booking);
      return { ...saved, ...change, param: { ...change.param, amount: '40' } };
    },
  ],
  BOOKING_DELETE_EXPENSE_ATTACHMENT: [
    samira,
    async () => {
      const saved = await expenseOf(pastBooking());
      return { ...saved, attachmentId: saved.expense.attachments![0].id };
    },
  ],

  FEEDBACK_SEND_FEEDBACK: [
    karin,
    () => {
      const booking = pastBooking();
      const feedback = { review_to_id: samira, booking_id: booking.id, rating: 1, comment: 'Nej' };
      const block = { user_id: karin, translator_id: samira };
      return { booking, params: { feedback, block } };
    },
  ],
  USER_BLOCK_TRANSLATOR: [karin, () => ({ user_id: karin, translator_id: 202 })],
  USER_UNBLOCK_TRANSLATOR: [
    karin,
    async () => {
      const payload = { user_id: karin, translator_id: 202 };
      const { user } = await prepare({ type: 'USER_BLOCK_TRANSLATOR', payload });
      return user.userDetails!.blacklisted_users![0].id;
    },
  ],

  UNAVAILABLETIME_NEW_UNAVAILABLE_TIME: [samira, () => period],
  UNAVAILABLETIME_UPDATE_UNAVAILABLE_TIME: [
    samira,
    async () => {
      const { unavailableTime } = await prepare({ type: 'UNAVAILABLETIME_GET_UNAVAILABLE_TIME' });
      return { shown: unavailableTime.data[0], data: period };
    },
  ],
  UNAVAILABLETIME_DELETE_UNAVAILABLE_TIME: [samira, () => 1],
  AVAILABLETIME_ADD_AVAILABLE_TIME: [samira, () => schedule],
  AVAILABLETIME_UPDATE_AVAILABLE_TIME: [
    samira,
    async () => {
      const { availableTime } = await prepare({ type: 'AVAILABLETIME_GET_AVAILABLE_TIME' });
      return { shown: availableTime.data[0], data: schedule };
    },
  ],
  AVAILABLETIME_DELETE_AVAILABLE_TIME: [samira, () => 1],
  TEMPLOC_NEW_TEMP_LOCATION: [samira, () => location],
  TEMPLOC_UPDATE_TEMP_LOCATION: [
    samira,
    async () => {
      const { tempLocation } = await prepare({
        type: 'TEMPLOC_NEW_TEMP_LOCATION',
        payload: location,
      });
      return { shown: tempLocation.data[0], data: { ...location, city: 'Luleå' } };
    },
  ],
  TEMPLOC_DELETE_TEMP_LOCATION: [
    samira,
    async () => {
      await prepare({ type: 'TEMPLOC_NEW_TEMP_LOCATION', payload: location });
    },
    { id: 1 },
  ],
  USER_SET_AVAILABILITY: [
    samira,
    () => ({ availability: { available: false, available_for_hours: 0 } }),
  ],
  USER_GET_AND_SAVE_CURRENT_COORDINATES: [
    samira,
    () => ({ booking_id: pastBooking().id, manualSave: true }),
  ],
  USER_DELETE_CHECKIN: [samira, () => ({ location_id: session.server.data.checkins[0].id })],

  UPDATE_PROFILE: [samira, () => ({ name: 'Samira Lind' })],
  USER_SET_SETTINGS: [samira, () => ({ settings: { name: 'Samira Lind' } })],
  USER_CHANGE_PASSWORD: [
    karin,
    () => ({
      current_password: 'interpret',
      password: 'tolka12',
      password_confirmation: 'tolka12',
    }),
  ],
  USER_SAVE_NOTIFICATION_SOUND: [
    samira,
    () => ({ user_id: samira, shown: { preferences: {} }, preferences: { sound: 'bell' } }),
  ],
  LANGUAGES_DISALLOWED_CUSTOMER_TYPES: [
    samira,
    () => ({
      shown: session.store.getState().user.userDetails,
      disallowed_customer_types: [{ customer_type_id: 2, language_id: 3 }],
    }),
  ],
  USER_UPLOAD_BADGE: [samira, picked],
  USER_SEND_SURVEY: [samira, () => ({ suvey_id: 7, user_id: samira, response: [] })],
  USER_SEND_REPLY_TO_ISSUE: [
    samira,
    () => {
      const { id, booking_issue_id } = session.server.data.issues.find(
        (each) => each.user_id === samira,
      )!;
      return { id: booking_issue_id, data: { comment: 'Late bus', comment_id: id } };
    },
    { inboxPayload: { title: 'RE', body: 'Late bus', vt_user_id: samira, attachments: [] } },
  ],
  NOTIFICATION_MARK_AS_READ: [karin, () => undefined],
  MARK_AS_READ_INBOX: [
    karin,
    () => {
      const news = session.server.data.notifications.find(({ user_id }) => user_id === karin);
      Object.assign(news!, { inbox: true, read_at: null });
    },
  ],
  USER_SEND_INBOX_COMMENT: [
    samira,
    () => {
      const { id } = session.server.data.tickets.find((each) => each.vt_user_id === samira)!;
      return { id, body: 'Hej', attachments: [] };
    },
  ],
};

/** The lists of bookings and the calendar in a short form. */
const shownLists = () => {
  const { bookings, calendar } = session.store.getState();
  const { myBookings, potentialBookings: offers, historyBookings } = bookings;
  const { missedBookings, plannedBookings, bookingsToReport, needFeedback } = bookings;
  const shorten = (list: any[]) => list.map((each) => [each.id, each.status_id, each.session_time]);
  const days = Object.entries(calendar.calendarEvents).flatMap(([day, items]) =>
    items.map(({ event, eventType }) => [day, eventType, event.id, event.status_id].join()),
  );
  return {
    mine: shorten(myBookings.normal),
    offers: shorten([...offers.emergency, ...offers.normal, ...missedBookings]),
    planned: shorten(plannedBookings),
    history: shorten(historyBookings.data.bookings),
    toReport: shorten([...bookingsToReport, ...needFeedback]),
    days: [...days].sort(),
  };
};

const loadAllLists = async () => {
  const others = ['POTENTIAL_BOOKING', 'PLANNED_BOOKINGS'].map((list) => `BOOKING_GET_${list}`);
  const times = ['UNAVAILABLETIME_GET_UNAVAILABLE_TIME', 'AVAILABLETIME_GET_AVAILABLE_TIME'];
  for (const type of ['CALENDAR_RESET', ...sessionEndLoadActions, ...others, ...times])
    session.store.dispatch({ type } as never);
  await waitUntilIdle();
};

/** All data of the server, without times, keys and paths: they differ from run to run. */
const serverData = () => {
  const { tokens: _tokens, files: _files, pushes: _pushes, ...data } = session.server.data;
  const simplify = (_field: string, value: unknown) =>
    typeof value === 'string' && /[-:]/.test(value) ? '' : value;
  return Object.entries(data).flatMap(([name, list]) =>
    [list].flat().map((each) => `${name} ${JSON.stringify(each, simplify)}`),
  );
};

const toasts: string[] = [];
const scenes = () => app.scenes.map(({ key }) => key);
/** [true] if the user sees a success, [false] for a failure, [] for no message. */
const outcomes = () => {
  const messages = app.scenes.flatMap(({ params }) => params?.notificationType ?? []);
  return [...new Set([...toasts, ...messages].map((each) => each === 'success'))];
};

beforeAll(() => {
  plugInToast(() => toasts.push('success'));
  jest.spyOn(alerts, 'showAlert').mockImplementation((_title, _text, buttons) => {
    if (!buttons) toasts.push('warning');
    buttons?.at(-1)?.onPress?.();
  });
});

/** Resets app and server, and opens the form from which the action is sent. */
const open = async (type: ActionType) => {
  const [userId, payload, more] = rows[type]!;
  await session.reset(userId);
  const action = { type, payload: await payload(), ...more };
  await waitUntilIdle();
  app.reset();
  toasts.length = 0;
  app.scenes.push({ key: 'dashboard' }, { key: 'form' });
  return action;
};
const isFormOpen = () => scenes().slice(0, 2).join() === 'dashboard,form';

/** Matches requests that change something, but not the uploads and validations before them. */
const changes = /^(POST|PUT|DELETE) (?!.*(storage|\/validate))|markasread/;

/**
 * Sends an action whose response is lost. The app can't check whether it has arrived, because all
 * reads fail as well.
 */
const sendUnconfirmed = async (action: object) => {
  const { server } = session;
  const count = server.requests(changes).length;
  server.dropResponses(changes);
  const release = server.hold(changes);
  session.store.dispatch({ ...action } as never);
  await until(() => server.requests(changes).length > count);
  server.fail(/^GET (?!.*settings)/, 0);
  release();
  await waitUntilIdle();
  expect(busyFlags()).toEqual([]);
  server.clearFaults();
  // Close the message, so that the form is in front again.
  app.scenes.splice(2);
  toasts.length = 0;
};

describe.each(Object.keys(rows) as ActionType[])('%s', (type) => {
  test('saves once on a double tap', async () => {
    const action = await open(type);
    const before = serverData();
    await send(action);
    const saved = serverData();
    expect(saved).not.toEqual(before);

    const repeated = await open(type);
    session.store.dispatch({ ...repeated } as never);
    await send(repeated);
    expect(serverData()).toEqual(saved);
    expect(busyFlags()).toEqual([]);
  });

  test('updates every list that shows the change', async () => {
    const action = await open(type);
    await loadAllLists();
    await send(action);
    const lists = shownLists();
    await loadAllLists();
    expect(lists).toEqual(shownLists());
  });

  test('keeps the form open and reports a failure when the response is empty', async () => {
    const action = await open(type);
    session.server.respond(changes, '');
    await send(action);
    expect([outcomes(), isFormOpen(), busyFlags()]).toEqual([[false], true, []]);
  });

  test('shows no message about the change to the next user', async () => {
    const action = await open(type);
    const count = session.server.requests(changes).length;
    const release = session.server.hold(changes);
    session.store.dispatch({ ...action } as never);
    await until(() => session.server.requests(changes).length > count);
    session.store.dispatch({ type: 'ACCOUNT_LEFT' });
    await session.signIn(102);
    release();
    await waitUntilIdle();
    expect([outcomes(), scenes(), busyFlags()]).toEqual([[], ['dashboard', 'form'], []]);
  });

  // Skip the next test for requests to submit a translation again: a repeated request counts as a
  // new one, and notifies the interpreter.
  if (type === 'REQUEST_RESUBMIT_FILE') return;

  test('saves once when the response was lost and the user tries again', async () => {
    await send(await open(type));
    const saved = serverData();
    const action = await open(type);
    await sendUnconfirmed(action);
    await send(action);
    expect(serverData()).toEqual(saved);
    expect(busyFlags()).toEqual([]);
  });
});

/** What the user corrects before the second attempt. */
const corrections: Partial<Record<ActionType, (payload: any) => object>> = {
  BOOKING_UPDATE_SESSION_TIME: (report) => ({ ...report, break_minutes: 15 }),
  BOOKING_SEND_TRAVEL_TIME: ({ travelTime }) => ({ travelTime: { ...travelTime, travel_time: 4 } }),
  BOOKING_SAVE_SESSION_AND_TRAVEL_TIME: ({ sessionTime, travelTime, ...parts }) => ({
    ...parts,
    sessionTime: { ...sessionTime, comment: 'Late bus' },
    travelTime: { ...travelTime, travel_time: 4 },
  }),
  BOOKING_ADD_EXPENSE: (expense) => ({ ...expense, param: { ...expense.param, amount: '3.55' } }),
  BOOKING_SUBMIT_FILES_TEXT_BOOKING: (work) => ({ ...work, words_amount: 1000 }),
  FEEDBACK_SEND_FEEDBACK: ({ booking, params }) => ({
    booking,
    params: { feedback: { ...params.feedback, rating: 5 } },
  }),
  UNAVAILABLETIME_NEW_UNAVAILABLE_TIME: (time) => ({ ...time, description: 'Sjuk' }),
  AVAILABLETIME_ADD_AVAILABLE_TIME: (times) => ({ ...times, end_date: '2030-03-01' }),
  TEMPLOC_NEW_TEMP_LOCATION: (place) => ({ ...place, city: 'Luleå' }),
  USER_SEND_SURVEY: (survey) => ({ ...survey, response: [{ id: 1, answer: 'Well' }] }),
  USER_SEND_REPLY_TO_ISSUE: ({ id, data }) => ({ id, data: { ...data, comment: 'No bus' } }),
};

test.each(Object.keys(corrections) as ActionType[])(
  '%s: saves the correction of an attempt without a response, or keeps the form open',
  async (type) => {
    // Ignore how often a journey was changed: the correction counts as a change.
    const saved = () =>
      serverData().map((each) => each.replace(/"travel_time_update_counter":\d/, ''));
    const correct = (action: any) => ({ ...action, payload: corrections[type]!(action.payload) });
    await send(correct(await open(type)));
    const expected = saved();

    const action = await open(type);
    await sendUnconfirmed(action);
    await send(correct(action));
    if (outcomes().includes(true)) expect(saved()).toEqual(expected);
    else expect(isFormOpen()).toBe(true);
  },
);

const sunday = { start_time: '08:00', end_time: '12:00' };

/** Records that are changed on another device while their form is open. */
const otherChanges: Partial<Record<ActionType, () => [record: object, change: object]>> = {
  UNAVAILABLETIME_UPDATE_UNAVAILABLE_TIME: () => [
    session.server.data.unavailableTimes[0],
    { address: 'Storgatan 1' },
  ],
  AVAILABLETIME_UPDATE_AVAILABLE_TIME: () => [
    session.server.data.schedules[0].translatorSchedule,
    { Sunday: { active: true, day_schedule: [{ ...hours, ...sunday }] } },
  ],
  TEMPLOC_UPDATE_TEMP_LOCATION: () => [
    session.server.data.places[0],
    { to: '2030-01-09 00:00:00' },
  ],
  LANGUAGES_DISALLOWED_CUSTOMER_TYPES: () => [
    session.server.data.people.find(({ id }) => id === samira)!.disallowed_customer_types,
    [{ customer_type_id: 1, language_id: 3 }],
  ],
};

test.each(Object.keys(otherChanges) as ActionType[])(
  '%s: keeps what was changed on another device',
  async (type) => {
    const action = await open(type);
    const [record, change] = otherChanges[type]!();
    Object.assign(record, change);
    const before = serverData();
    await send(action);
    expect(serverData()).not.toEqual(before);
    expect({ ...otherChanges[type]!()[0] }).toMatchObject({ ...change });
  },
);

test('has a row for every action that ignores double taps, except for those in `withoutRow`', () => {
  const types = modules.flatMap(({ sagas }) =>
    sagas.filter(({ isRepeatIgnored }) => isRepeatIgnored),
  );
  const known = [...Object.keys(rows), ...withoutRow];
  expect(types.map(({ type }) => type).filter((type) => !known.includes(type))).toEqual([]);
});
