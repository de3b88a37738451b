import { fireEvent, screen } from '@testing-library/react-native';
import type { ComponentType } from 'react';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { get } from '@/i18n';
import { setUpSession, until } from '@/store/testing/session';
import { HistoricBooking, MyBooking, PlannedBookings } from './bookings/lists/BookingLists';
import { Feedbacks } from './content/feedback/Received';
import { Inbox } from './content/inbox/Inbox';
import { Blogs } from './content/news/News';
import { EarningsList } from './content/pay/Earnings';
import { UnavailableTime } from './interpreter/availability/periods';
import { WeeklySchedules } from './interpreter/availability/WeeklySchedules';
import { PotentialBooking } from './interpreter/offers/PotentialBooking';
import { Notifications } from './notifications/Notifications';
import { PreviousCheckins } from './profile/Checkins';

const session = setUpSession();

/** What brings each, what it shows then, and what it says when there is nothing. */
const lists: [string, ComponentType, RegExp, RegExp, Parameters<typeof get>[0]][] = [
  ['my bookings', MyBooking, /core\/bookings\?/, /^5004$/, 'NO_BOOKINGS_INTERPRETER'],
  ['offers', PotentialBooking, /\/potential/, /^5009$/, 'NO_BOOKINGS_POTENTIAL'],
  ['past bookings', HistoricBooking, /\/historic/, /^5036$/, 'NO_PAST_BOOKINGS'],
  ['planned bookings', PlannedBookings, /\/planned-bookings/, /^5026$/, 'NO_PLANNED_BOOKINGS'],
  ['news', Blogs, /\/core\/blog\?.*per_page/, /Nya öppettider/, 'NO_AVAILABLE_BLOGS'],
  ['notifications', Notifications, /\/notifications/, /#5004/, 'NO_NOTIFICATION_TO_SHOW'],
  ['pay', EarningsList, /\/payrolls/, /18400.00 kr/, 'NO_DATA'],
  ['ratings', Feedbacks, /\/feedback\/for-me/, /^5042$/, 'NO_DATA'],
];
/** Without their list, these haven't come. */
const others: typeof lists = [
  ['letters', Inbox, /\/inbox\?/, /Parkering/, 'NO_DATA'],
  ['absences', UnavailableTime, /\/translator-unavailable-times/, /^10:00$/, 'NO_DATA'],
  ['working times', WeeklySchedules, /\/translator-weekly-schedules/, /^Monday$/, 'NO_DATA'],
  ['check-ins', PreviousCheckins, /\/translator_locations/, /^57.6936/, 'NO_CHECKINS'],
];

const isShown = (text: RegExp | string) => screen.queryAllByText(text).length > 0;
const says = (key: Parameters<typeof get>[0]) => isShown(get(key).split('\n')[0].trim());

test.each([...lists, ...others])(
  '%s that come late, or not at first, are never called none',
  async (_, List, path, record, none) => {
    const letGo = session.server.hold(path);
    const { unmount } = await render(<List />, session.store);
    await until(() => session.server.requests(path).length);
    expect([says(none), says('NETWORK_ERROR')]).toEqual([false, false]);
    letGo();
    await waitUntil(() => isShown(record));
    await unmount();

    for (const [status, answer] of [
      [500, {}],
      [200, '<html>Sign in to the hotel</html>'],
    ] as const) {
      await session.reset();
      session.server.fail(path, status, answer);
      const shown = await render(<List />, session.store);
      await waitUntil(() => says('NETWORK_ERROR'));
      expect(says(none)).toBe(false);
      session.server.clearFaults();
      await fireEvent.press(screen.getByRole('button', { name: get('REFRESH') }));
      await waitUntil(() => isShown(record));
      await shown.unmount();
    }
  },
);

test.each(lists)('%s that an answer leaves out are none', async (_, List, path, _record, none) => {
  session.server.fail(path, 200, { data: {} });
  await render(<List />, session.store);
  await waitUntil(() => says(none));
  expect(says('NETWORK_ERROR')).toBe(false);
});
