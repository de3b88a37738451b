import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import * as alerts from '@/platform/alert';
import * as links from '@/platform/links';
import type { Booking } from '@/store/bookings/records';
import { makeBooking } from '../card/testing/bookings';
import { actionsFor } from './actions';
import { detailsOf } from './details';

const screen = {
  showSlots: jest.fn(),
  askWhyNotConveyed: jest.fn(),
  cancelInSteps: jest.fn(),
  viewer: { open: jest.fn(), show: jest.fn() },
};
const actionsOn = (changes: Partial<Booking>) =>
  actionsFor(detailsOf(makeBooking({ id: 42, ...changes })), screen);

/** The texts of all confirmations. The mock answers each of them with its last button. */
const questions: string[] = [];
beforeEach(() => {
  app.reset();
  questions.length = 0;
  jest.clearAllMocks();
  jest.spyOn(alerts, 'showAlert').mockImplementation((_title, text, buttons) => {
    questions.push(text);
    buttons?.at(-1)?.onPress?.();
  });
});

test('searches the map for the exact address of the booking', () => {
  const openLink = jest.spyOn(links, 'openLink').mockResolvedValue();
  actionsOn({ address: 'Ström & Co, Åsgatan 2#3' }).onClickAddress();
  actionsOn({ address: null }).onClickAddress();
  expect(openLink.mock.calls).toEqual([
    [`${Config.MAPS_URL}/maps/search/?api=1&query=Str%C3%B6m%20%26%20Co%2C%20%C3%85sgatan%202%233`],
  ]);
});

test('checks an accepted offer for conflicts, and shows those of a booking group at once', () => {
  const member = (id: number, acceptable: boolean, ...inTheWay: number[]) => ({
    ...makeBooking({ id }),
    translator_schedule: { acceptable, booking: inTheWay.map((each) => makeBooking({ id: each })) },
  });
  const cancelled = { ...member(4, false, 10), status_id: 5 };
  const bookings = [member(1, true), member(2, false, 8, 9), member(3, false, 9), cancelled];
  const offer = { due_date: '2026-03-05', due_time: '14:00:00', end_time: '15:30:00' };
  actionsOn({
    ...offer,
    booking_group: { same_translator: false, bookings },
  }).onClickAcceptBooking();
  expect(app.actions).toEqual(['GET_BOOKINGS_CONFLICT_WITH_BOOKING']);
  expect(questions[0]).toContain('2026-03-05, 14:00 - 15:30');

  actionsOn({ booking_group: { same_translator: true, bookings } }).onClickAcceptBooking();
  expect(questions).toHaveLength(1);
  expect(app.scenes[0]).toMatchObject({
    key: 'multiBookingConfirmationModal',
    params: { conflictedWithBookings: [{ id: 8 }, { id: 9 }] },
  });
});

test('doesn’t mention conflicts if no job is in the way of an unsuitable session of a group', () => {
  const session = { ...makeBooking({}), translator_schedule: { acceptable: false, booking: [] } };
  const booking_group = { same_translator: true, bookings: [session] };
  actionsOn({ booking_group }).onClickAcceptBooking();
  expect([app.scenes, app.actions]).toEqual([[], ['GET_BOOKINGS_CONFLICT_WITH_BOOKING']]);
});

test('asks for the session time before it opens an invoice, unless the session was cancelled', () => {
  const due = dayjs().format('YYYY-MM-DD 00:00:00');
  actionsOn({ due, status_id: 4 }).onClickInvoice();
  actionsOn({ due, status_id: 6 }).onClickInvoice();
  expect([app.scenes[0].key, app.actions]).toEqual([
    'editSessionTimeModal',
    ['BOOKING_GET_COSTING'],
  ]);
});

test('asks before the rejection of a price cancels the translation', () => {
  const { onClickRejectPrice } = actionsOn({
    type: 'text_translation',
    due: '2030-05-06 14:00:00',
  });
  const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();
  onClickRejectPrice();
  expect(app.actions).toEqual([]);
  const [, question, buttons] = alert.mock.lastCall!;
  expect(question).toContain('2030-05-06 14:00');
  buttons!.at(-1)!.onPress!();
  expect(app.actions).toEqual(['BOOKING_REJECT_PRICE_TEXT_BOOKING']);
});

test("asks why a message couldn't be conveyed only if the interpreter has called often enough", () => {
  actionsOn({ type: 'convey' }).onClickNotDoneConvey();
  expect(screen.askWhyNotConveyed).toHaveBeenCalledTimes(1);
  jest.spyOn(alerts, 'showAlert').mockImplementation((_title, text, buttons) => {
    questions.push(text);
    buttons?.[0].onPress?.();
  });
  actionsOn({ type: 'convey' }).onClickNotDoneConvey();
  expect(screen.askWhyNotConveyed).toHaveBeenCalledTimes(1);
  expect(questions).toHaveLength(3);
});
