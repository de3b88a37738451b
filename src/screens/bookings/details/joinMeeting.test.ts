import { Config } from '@/core/config';
import type { BookingTypeCode } from '@/core/constants';
import { app } from '@/core/testing/app';
import * as alerts from '@/platform/alert';
import * as links from '@/platform/links';
import { BookingApi } from '@/store/bookings/services';
import { makeBooking } from '../card/testing/bookings';
import { joinMeeting, meetingUrl } from './joinMeeting';

const ROOM = 'https://meet.example/rooms/blue-7?lang=sv';
const meeting = (type: BookingTypeCode, url: string) =>
  makeBooking({ type, video_booking: { url } });

beforeEach(() => {
  app.reset();
  jest.spyOn(BookingApi, 'getBookingById').mockRejectedValue(new Error('Down'));
  jest.spyOn(links, 'openLink').mockResolvedValue();
});
afterEach(() => jest.restoreAllMocks());

test("joins the agency's own meetings in the app, and others in the browser", async () => {
  await joinMeeting(meeting('video', ROOM));
  expect(app.scenes).toMatchObject([{ key: 'jitsi', params: { jitsiUrl: ROOM } }]);
  expect(links.openLink).not.toHaveBeenCalled();

  await joinMeeting(meeting('video_skype', ROOM));
  expect(links.openLink).toHaveBeenCalledWith(ROOM);
});

test("joins video meetings on the public server if the brand's settings say so", async () => {
  jest.replaceProperty(Config, 'USE_JITSI_MEET_URL', 'true');
  await joinMeeting(meeting('video', ROOM));
  expect(app.scenes[0].params?.jitsiUrl).toBe(`${Config.MEETING_URL}blue-7`);
});

test("shows the text that the customer has typed if it isn't a meeting link", async () => {
  const showAlert = jest.spyOn(alerts, 'showAlert').mockImplementation();
  await joinMeeting(meeting('video_skype', 'skype:anna'));
  expect(showAlert.mock.lastCall).toContain('skype:anna');
  expect(links.openLink).not.toHaveBeenCalled();
});

test('opens nothing if the booking has no meeting link', async () => {
  await joinMeeting(meeting('video', ''));
  expect(app.scenes).toEqual([]);
});

test('joins the new meeting if the customer has changed it meanwhile', async () => {
  jest.spyOn(BookingApi, 'getBookingById').mockResolvedValue(meeting('video_skype', 'a.example'));
  await joinMeeting(meeting('video', ROOM));
  expect(app.scenes).toEqual([]);
  expect(links.openLink).toHaveBeenCalledWith('https://a.example');
});

test.each([
  ['meet.example/room 1', 'https://meet.example/room 1'],
  [' http://meet.example ', 'http://meet.example'],
  ['meet.example:8443/a', 'https://meet.example:8443/a'],
  ['meet.example/?next=http://a.example', 'https://meet.example/?next=http://a.example'],
])('turns the typed meeting link "%s" into %s', (typed, url) => {
  expect(meetingUrl(typed)).toBe(url);
});

test.each(['vtapp://login-as/token?x=http://', 'javascript:alert(1)', 'mailto:a@b.example'])(
  'rejects the meeting link "%s"',
  (typed) => expect(meetingUrl(typed)).toBeUndefined(),
);
