import { Config } from '@/core/config';
import type { BookingTypeCode } from '@/core/constants';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import * as alerts from '@/platform/alert';
import * as links from '@/platform/links';
import type { Booking } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { makeBooking } from '../card/testing/bookings';
import { actionsFor, meetingUrl } from './actions';
import { detailsOf } from './details';

const screen = {
  showSlots: jest.fn(),
  askReason: jest.fn(),
  cancelInSteps: jest.fn(),
  viewer: { open: jest.fn(), show: jest.fn() },
};
const actionsOn = (changes: Partial<Booking>) =>
  actionsFor(detailsOf(makeBooking({ id: 42, ...changes })), screen);

/** The texts of all confirmations that have opened. The mock answers each with its last button. */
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

test.each([
  ['meet.example/room 1', 'https://meet.example/room 1'],
  [' http://meet.example ', 'http://meet.example'],
  ['meet.example:8443/a', 'https://meet.example:8443/a'],
  ['meet.example/?next=http://a.example', 'https://meet.example/?next=http://a.example'],
])('turns the typed meeting link "%s" into %s', (typed, address) => {
  expect(meetingUrl(typed)).toBe(address);
});

test.each(['vtapp://login-as/token?x=http://', 'javascript:alert(1)', 'mailto:a@b.example'])(
  'rejects the meeting link "%s"',
  (typed) => expect(meetingUrl(typed)).toBeUndefined(),
);

test("joins the agency's own meetings in the app, and others in the browser", async () => {
  const loading = jest.spyOn(BookingApi, 'getBookingById').mockRejectedValue(new Error('Down'));
  const enter = (type: BookingTypeCode, url: string) =>
    actionsOn({ type, video_booking: { url } }).onClickVideoBooking();
  const openLink = jest.spyOn(links, 'openLink').mockResolvedValue();
  const room = 'https://meet.example/rooms/blue-7?lang=sv';
  await enter('video_skype', room);
  await enter('video_skype', 'skype:anna');
  expect([openLink.mock.calls, questions]).toEqual([[[room]], ['skype:anna']]);
  await enter('video', room);
  expect(app.scenes).toMatchObject([{ key: 'jitsi', params: { jitsiUrl: room } }]);

  Config.USE_JITSI_MEET_URL = 'true';
  await enter('video', room);
  expect(app.scenes[0].params?.jitsiUrl).toBe(`${Config.MEETING_URL}blue-7`);
  app.reset();
  await enter('video', '');
  expect(app.scenes).toEqual([]);

  // The customer has changed the meeting since the details were opened.
  loading.mockResolvedValue(
    makeBooking({ type: 'video_skype', video_booking: { url: 'a.example' } }),
  );
  await enter('video', room);
  expect([app.scenes, openLink.mock.calls.at(-1)]).toEqual([[], ['https://a.example']]);
});

test('searches the map for the address exactly as written', () => {
  const openLink = jest.spyOn(links, 'openLink').mockResolvedValue();
  actionsOn({ address: 'Ström & Co, Åsgatan 2#3' }).onClickAddress();
  actionsOn({ address: null }).onClickAddress();
  expect(openLink.mock.calls).toEqual([
    [`${Config.MAPS_URL}/maps/search/?api=1&query=Str%C3%B6m%20%26%20Co%2C%20%C3%85sgatan%202%233`],
  ]);
});

test('checks an accepted offer for conflicts, and lists all conflicts of a group in one question', () => {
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

test('asks for the session time first when the invoice is opened, but only if there was a session', () => {
  const due = dayjs().format('YYYY-MM-DD 00:00:00');
  actionsOn({ due, status_id: 4 }).onClickInvoice();
  actionsOn({ due, status_id: 6 }).onClickInvoice();
  expect([app.scenes[0].key, app.actions]).toEqual([
    'editSessionTimeModal',
    ['BOOKING_GET_COSTING'],
  ]);
});

test("asks why a message couldn't be conveyed only if the interpreter has called often enough", () => {
  actionsOn({ type: 'convey' }).onClickNotDoneConvey();
  expect(screen.askReason).toHaveBeenCalledTimes(1);
  jest.spyOn(alerts, 'showAlert').mockImplementation((_title, text, buttons) => {
    questions.push(text);
    buttons?.[0].onPress?.();
  });
  actionsOn({ type: 'convey' }).onClickNotDoneConvey();
  expect(screen.askReason).toHaveBeenCalledTimes(1);
  expect(questions).toHaveLength(3);
});
