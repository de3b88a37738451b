import { writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { plugInButtons, type ModalButton } from '@/core/modalButtons';
import type { SceneKey } from '@/core/sceneKeys';
import { app } from '@/core/testing/app';
import { mockDevice } from '@/platform/testing/mockDevice';
import { daysFromToday, stamp } from '../../../../../dev-server/clock';
import { languages } from '../../../languages';
import '../../../testing/fastTimers';
import { setUpSession, until } from '../../../testing/session';
import { bookings } from '../..';
import type { BookingOrder } from '../../forms';
import { BookingApi } from '../../services';

/** The phone of Karin (101), who orders. */
export const session = setUpSession({ modules: [bookings, languages] });
export const state = () => session.store.getState().bookings;
export const { actions } = bookings;

let drawn: ModalButton[] = [];

beforeEach(async () => {
  plugInButtons((buttons) => {
    drawn = buttons;
    return null;
  });
  await session.signIn(101);
  const arabic = { id: 3, language: 'Arabic' };
  session.store.dispatch({ type: 'LANGUAGES_SET_ALL_LANGUAGES', payload: [arabic] as never });
  session.store.dispatch({
    type: 'BOOKING_SET_MY_BOOKINGS',
    bookings: await BookingApi.myBooking(),
  });
});

export const open = (...keys: SceneKey[]) =>
  app.scenes.push(...keys.map((key) => ({ key, params: {} })));
export const scenes = () => app.scenes.map(({ key }) => key);

/** What the user is told in the end; it is taken away. */
export const takeMessage = async () => {
  await until(() => scenes().at(-1) === 'notificationModal');
  return app.scenes.pop()!.params!;
};

/** Answers a question that buttons go with. */
export const press = (title: string) => {
  app.scenes.at(-1)!.params!.renderButtons();
  drawn.find((button) => button.title === title)!.onPress();
};

/** A file that the user picked. */
export const createFile = (name: string, type = 'text/plain') => {
  const uri = `${mockDevice.documents}/${name}`;
  writeFileSync(fileURLToPath(uri), 'Vi ses på måndag klockan nio');
  return { uri, type, name };
};

export const order = (changes: Partial<BookingOrder> = {}): BookingOrder => ({
  type: 'phone',
  is_immediate: 0,
  from_language_id: 3,
  to_language_id: 72,
  date: stamp(daysFromToday(4, '00:00')).slice(0, 10),
  time: '10:15:00',
  duration: 45,
  ...changes,
});

/** The latest bookings that the agency has. */
export const latestBookings = (count = 1) => session.server.data.bookings.slice(-count);

/** How many bookings there are more than at the start of the test. */
export const countNew = () => {
  const before = session.server.data.bookings.length;
  return () => session.server.data.bookings.length - before;
};
