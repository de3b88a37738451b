import { fireEvent, screen } from '@testing-library/react-native';
import type { ComponentType } from 'react';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { get } from '@/i18n';
import { setUpSession, until } from '@/store/testing/session';
import { HistoricBooking, PlannedBookings } from './bookings/lists/BookingLists';
import { MyBooking } from './bookings/lists/MyBooking';
import { Feedbacks } from './content/feedback/Feedbacks';
import { Inbox } from './content/inbox/Inbox';
import { Blogs } from './content/news/Blogs';
import { EarningsList } from './content/pay/EarningsList';
import { UnavailableTime } from './interpreter/availability/UnavailableTime';
import { WeeklySchedules } from './interpreter/availability/WeeklySchedules';
import { PotentialBooking } from './interpreter/offers/PotentialBooking';
import { Notifications } from './notifications/Notifications';
import { PreviousCheckins } from './profile/PreviousCheckins';

const session = setUpSession();

type TextKey = Parameters<typeof get>[0];
type ListCase = [
  name: string,
  List: ComponentType,
  /** Matches the path of the request that loads the list. */
  path: RegExp,
  /** A text in the first record of the list. */
  record: RegExp,
  emptyText: TextKey,
];

/** Lists that the server may leave out of its response: they then count as empty. */
const optionalLists: ListCase[] = [
  ['current bookings', MyBooking, /core\/bookings\?/, /^5004$/, 'NO_BOOKINGS_INTERPRETER'],
  ['offers', PotentialBooking, /\/potential/, /^5009$/, 'NO_BOOKINGS_POTENTIAL'],
  ['past bookings', HistoricBooking, /\/historic/, /^5036$/, 'NO_PAST_BOOKINGS'],
  ['planned bookings', PlannedBookings, /\/planned-bookings/, /^5026$/, 'NO_PLANNED_BOOKINGS'],
  ['news', Blogs, /\/core\/blog\?.*per_page/, /Nya öppettider/, 'NO_AVAILABLE_BLOGS'],
  ['notifications', Notifications, /\/notifications/, /#5004/, 'NO_NOTIFICATION_TO_SHOW'],
  ['payments', EarningsList, /\/payrolls/, /18400.00 kr/, 'NO_DATA'],
  ['feedback', Feedbacks, /\/feedback\/for-me/, /^5042$/, 'NO_DATA'],
  ['unavailable times', UnavailableTime, /\/translator-unavailable-times/, /^10:00$/, 'NO_DATA'],
  ['check-ins', PreviousCheckins, /\/translator_locations/, /^57.6936/, 'NO_CHECKINS'],
];
/**
 * Lists that the server never leaves out, for example because they are the whole `data`. The screen
 * of the schedules is blank without any.
 */
const otherLists: ListCase[] = [
  ['messages', Inbox, /\/inbox\?/, /Parkering/, 'NO_DATA'],
  ['weekly schedules', WeeklySchedules, /\/translator-weekly-schedules/, /^Monday$/, 'NO_DATA'],
];
const allLists = [...optionalLists, ...otherLists];

const isShown = (text: RegExp | string) => screen.queryAllByText(text).length > 0;
const showsFirstLine = (key: TextKey) => isShown(get(key).split('\n')[0].trim());

test.each(allLists)(
  'doesn’t call the list of %s empty while it is loading',
  async (_, List, path, record, emptyText) => {
    const release = session.server.hold(path);
    await render(<List />, session.store);
    await until(() => session.server.requests(path).length);
    expect([showsFirstLine(emptyText), showsFirstLine('NETWORK_ERROR')]).toEqual([false, false]);
    release();
    await waitUntil(() => isShown(record));
  },
);

describe.each([
  ['an error', 500, {}],
  ["a hotspot's login page", 200, '<html>Sign in to the hotel</html>'],
] as const)('when the response is %s', (_response, status, body) => {
  test.each(allLists)(
    "offers a retry when the list of %s can't be loaded",
    async (_, List, path, record, emptyText) => {
      session.server.fail(path, status, body);
      await render(<List />, session.store);
      await waitUntil(() => showsFirstLine('NETWORK_ERROR'));
      expect(showsFirstLine(emptyText)).toBe(false);
      session.server.clearFaults();
      await fireEvent.press(screen.getByRole('button', { name: get('REFRESH') }));
      await waitUntil(() => isShown(record));
    },
  );
});

test.each(optionalLists)(
  'calls the list of %s empty if the response lacks it',
  async (_, List, path, _record, emptyText) => {
    session.server.respond(path, { data: {} });
    await render(<List />, session.store);
    await waitUntil(() => showsFirstLine(emptyText));
    expect(showsFirstLine('NETWORK_ERROR')).toBe(false);
  },
);
