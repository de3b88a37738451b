/*
 * Signs in a customer before each test and gives the tests helpers to place orders, read messages
 * and press buttons. Importing it is enough to register the `beforeEach`, which fills the store
 * with one language and the bookings of the server. Modal buttons aren't drawn: they are kept in
 * `rendered`, where `press` finds them by title. `order` builds a valid form, which the entries of
 * `ways` extend for their kind of order.
 */
import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { plugInButtons, type ModalButton } from '@/core/modalButtons';
import type { SceneKey } from '@/core/sceneKeys';
import { app } from '@/core/testing/app';
import { mockDevice } from '@/platform/testing/mockDevice';
import { daysFromToday, formatDateTime } from '../../../../../dev-server/clock';
import { languages } from '../../../languages';
import '../../../testing/fastTimers';
import { setUpSession, until } from '../../../testing/session';
import { bookings } from '../..';
import type { BookingOrder, OrderRequest } from '../../forms';
import { BookingApi } from '../../services';

/** A session of the customer Karin, who has the id 101. */
export const session = setUpSession({ modules: [bookings, languages] });
export const state = () => session.store.getState().bookings;
export const { actions } = bookings;

let rendered: ModalButton[] = [];

beforeEach(async () => {
  // Returning null draws nothing. The buttons are kept so that `press` can call their handlers.
  plugInButtons((buttons) => {
    rendered = buttons;
    return null;
  });
  await session.signIn(101);
  const arabic = { id: 3, language: 'Arabic' };
  session.store.dispatch({ type: 'LANGUAGES_SET_ALL_LANGUAGES', payload: [arabic] as never });
  // Sets the list directly from the response, so that it is there when the test begins.
  session.store.dispatch({
    type: 'BOOKING_SET_MY_BOOKINGS',
    bookings: await BookingApi.myBooking(),
  });
});

export const open = (...keys: SceneKey[]) =>
  app.scenes.push(...keys.map((key) => ({ key, params: {} })));
export const scenes = () => app.scenes.map(({ key }) => key);

/** Waits for a message, closes it, and returns its params. */
export const takeMessage = async () => {
  // The message has to be in front, or `pop` would remove another scene.
  await until(() => scenes().at(-1) === 'notificationModal');
  return app.scenes.pop()!.params!;
};

export const press = (title: string) => {
  // Rendering comes first, as it replaces the buttons of an earlier modal in `rendered`.
  app.scenes.at(-1)!.params!.renderButtons();
  rendered.find((button) => button.title === title)!.onPress();
};

export const createFile = (name: string, type = 'text/plain') => {
  const uri = `${mockDevice.documents}/${name}`;
  // The text has six words, which the test of the word count relies on. It is the same for all
  // types, so a file of type "application/pdf" holds plain text too.
  writeFileSync(fileURLToPath(uri), 'Vi ses på måndag klockan nio');
  return { uri, type, name };
};

export const order = (changes: Partial<BookingOrder> = {}): BookingOrder => ({
  type: 'phone',
  is_immediate: 0,
  from_language_id: 3,
  to_language_id: 72,
  date: formatDateTime(daysFromToday(4, '00:00')).slice(0, 10),
  time: '10:15:00',
  duration: 45,
  ...changes,
});

/**
 * The count must be at least 1: `slice(-0)` would return all bookings.
 */
export const latestBookings = (count = 1) => session.server.data.bookings.slice(-count);

/**
 * Call this before ordering: it remembers the current number, and the returned function tells how
 * many were added since.
 */
export const countNew = () => {
  const before = session.server.data.bookings.length;
  return () => session.server.data.bookings.length - before;
};

const date = order().date!;
const days = { start_on_date: date, end_on_date: date, recurring_dates: [date] };
const series = { repeat_frequency: 'daily', ...days };
const message = { type: 'convey', convey: { message: 'Hej', phone: '0701740605' } } as const;
export const translation = { type: 'text_translation', additional_text: 'Hej' } as const;

/** Each way to order: its name, the scene that opens afterwards, and the action. */
export const ways: [string, SceneKey, (form: OrderRequest) => unknown][] = [
  ['a booking', 'bookingDetails', (form) => actions.createBooking(form)],
  [
    'a booking for a colleague',
    'customerMyBooking',
    (form) => actions.createBooking({ ...form, customer_id: 102 }, true),
  ],
  [
    'a series',
    'customerMyBooking',
    (form) => actions.createRecurringBooking({ ...form, ...series }),
  ],
  [
    'several bookings',
    'customerMyBooking',
    ({ onFinish, ...form }) => actions.createMultipleBooking({ bookings: [form], onFinish }),
  ],
  ['a message', 'bookingDetails', (form) => actions.createBooking({ ...form, ...message })],
  [
    'a translation',
    'bookingDetails',
    (form) => actions.createBooking({ ...form, ...translation, toLanguages: [{ id: 72 }] }),
  ],
];

/**
 * The end of the pattern matters: it matches "/core/bookings" and "/core/bookings/multiple", but
 * not a path such as "/core/bookings/5/cancel".
 */
export const createRequest = /POST .*\/core\/(recurring-bookings\/|bookings(\/multiple)?)$/;
/**
 * If the response to an order is lost, the app sends this request to check whether the order was
 * placed.
 */
export const openBookingsRequest = /GET .*\/core\/bookings\?sort=due&filter/;
