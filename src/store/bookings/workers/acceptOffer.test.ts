import { Config } from '@/core/config';
import { plugInButtons, type ModalButton } from '@/core/modalButtons';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import type { Booking as ServerBooking } from '../../../../dev-server/seed/booking';
import '../../testing/fastTimers';
import { setUpSession, until } from '../../testing/session';
import { bookings } from '..';
import type { Booking } from '../records';
import { BookingApi } from '../services';
import { atSlot } from '../slots';

const { acceptBooking, acceptIfFree } = bookings.actions;
const session = setUpSession({ modules: [bookings] });
const SAMIRA = 201;

const due = '2039-01-05 19:00:00';
const addJob = (changes = {}) =>
  session.addBooking({ due, status_id: 2, translator_id: SAMIRA, ...changes });
const seen = ({ id, due }: ServerBooking) => ({ id, due }) as Booking;

/** Waits until this scene is in front, and returns its params. */
const opened = async (key: string) => {
  await until(() => app.scenes.at(-1)?.key === key);
  return app.scenes.at(-1)!.params!;
};
const question = () => opened('conflictedBookingConfirmationModal');
const message = () => opened('notificationModal');
const idsOf = (listed: { id: number }[]) => listed.map(({ id }) => id);

/** Agrees to withdraw from the jobs that the open question lists. */
const agree = async () => {
  const { booking, conflictedBookings: conflicts } = await question();
  session.store.dispatch(acceptBooking({ ...booking, withdraw_other_bookings: true, conflicts }));
};

test.each<[string, (offer: ServerBooking, job: ServerBooking) => unknown, boolean]>([
  [
    'withdraws from the job if the offer was assigned to the interpreter before',
    ({ id }) => session.server.advance(id, 'assigned', SAMIRA),
    false,
  ],
  ['keeps the job if it was moved', (_offer, job) => (job.due = '2039-01-06 10:00:00'), true],
  ['loses the job without a response', () => session.server.dropResponses('/accept', 1), false],
])('%s', async (_title, change, isKept) => {
  const [offer, job] = [session.addBooking({ due }), addJob()];
  session.store.dispatch(acceptIfFree(seen(offer)));
  await question();
  change(offer, job);
  await agree();
  const { notificationType, label } = await message();
  await until(() => (job.translator_id === SAMIRA) === isKept);
  expect([notificationType, offer.translator_id]).toEqual(['success', SAMIRA]);
  expect(label.includes(get('JOB_KEPT', { number: job.id }))).toBe(isKept);
});

test('asks again if another job conflicts with the offer meanwhile', async () => {
  const [offer, job, moved] = [
    session.addBooking({ due }),
    addJob(),
    addJob({ due: '2039-01-06 10:00:00' }),
  ];
  session.store.dispatch(acceptIfFree(seen(offer)));
  await question();
  moved.due = due;
  await agree();
  await until(() => app.scenes.at(-1)?.params?.conflictedBookings?.length === 2);
  expect([offer.translator_id, session.requestLines('/accept')]).toEqual([null, []]);
  await agree();
  await message();
  expect([job, moved].map(({ translator_id }) => translator_id)).toEqual([null, null]);
});

describe('a group for one interpreter', () => {
  const group = { booking_group_id: 77, same_translator: true };
  const later = '2039-01-07 19:00:00';
  beforeEach(() => void (Config.MULTIPLE_BOOKINGS = 'true'));

  test('lists the jobs that conflict with any session', async () => {
    const offer = session.addBooking({ ...group, due });
    session.addBooking({ ...group, due: later });
    const jobs = [addJob(), addJob({ due: later })];
    session.store.dispatch(acceptIfFree(await BookingApi.getBookingById(offer.id)));
    expect(idsOf((await question()).conflictedBookings)).toEqual(idsOf(jobs));
  });

  test('keeps a job that only overlaps with a cancelled session', async () => {
    const offer = session.addBooking({ ...group, due });
    session.addBooking({ ...group, due: later, status_id: 5 });
    const job = addJob({ due: later });
    session.store.dispatch(acceptIfFree(await BookingApi.getBookingById(offer.id)));
    await message();
    expect([offer, job].map(({ translator_id }) => translator_id)).toEqual([SAMIRA, SAMIRA]);
  });
});

test('still gives up the other job after the interpreter agreed to a change', async () => {
  const [offer, job] = [session.addBooking({ due }), addJob()];
  session.store.dispatch(acceptIfFree(await BookingApi.getBookingById(offer.id)));
  await question();
  offer.duration = 90;
  await agree();
  const { booking, agreedTo } = await opened('editedBookingModal');
  session.store.dispatch(acceptBooking({ ...booking, ...agreedTo }));
  await message();
  expect([offer, job].map(({ translator_id }) => translator_id)).toEqual([SAMIRA, null]);
});

test('accepts nothing that can’t be compared with the current booking', async () => {
  const offer = session.addBooking({ due });
  session.server.fail(/GET .*\/core\/bookings\/\d+/, 500);
  session.store.dispatch(acceptBooking(seen(offer)));
  expect((await message()).notificationType).toBe('warning');
  expect(session.requestLines('/accept')).toEqual([]);
});

test('names the time that is reserved instead of the chosen one', async () => {
  let buttons: ModalButton[] = [];
  plugInButtons((given) => {
    buttons = given;
    return null;
  });
  const ask = jest.spyOn(alerts, 'showAlert').mockImplementation((_title, _text, [, yes] = []) => {
    yes.onPress?.();
  });
  const slot = { date: '2039-01-06', start_time: '10:00:00', end_time: '11:00:00' };
  const { id } = session.addBooking({ due, time_slots: [slot], missed_by: [SAMIRA] });
  session.store.dispatch(acceptBooking(atSlot(await BookingApi.getBookingById(id), slot)));
  (await message()).renderButtons();
  buttons.find(({ title }) => title === get('I_WANT_THIS_JOB'))!.onPress();
  expect(await message()).toMatchObject({ label: get('RERSERVED_MESSAGE') });
  expect(ask.mock.calls.map(([, text]) => text)).toEqual([
    expect.stringMatching(/2039-01-05.*19:00/),
  ]);
});
