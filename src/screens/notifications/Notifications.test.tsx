import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { dayjs } from '@/core/dates';
import { app } from '@/core/testing/app';
import { notifications } from '@/store/notifications';
import { setUpSession } from '@/store/testing/session';
import { Notifications } from './Notifications';
import { timeText } from './NotificationRow';

const session = setUpSession();
const state = () => session.store.getState().notifications;
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));
const tiles = () => screen.queryAllByText(/^(Today at|Yesterday at|last|\d\d \w{3} \d{4}) /);

const open = async () => {
  await render(<Notifications />, session.store);
  await waitUntil(() => state().meta && !state().loading);
};

test('keeps showing only unread notifications after one is marked as read', async () => {
  await open();
  expect(tiles().length).toBeGreaterThan(3);
  screen.getByText('All notifications');
  await fireEvent.press(screen.getByRole('switch', { name: 'Show only unread' }));
  await waitUntil(() => !state().loading);
  expect(screen.getAllByTestId('unread')).toHaveLength(3);
  expect(tiles()).toHaveLength(3);
  screen.getByText('Unread notifications');
  screen.getByText('No notifications to display');

  await press(/^You have been assigned to Booking #5,0,0,4/);
  await waitUntil(() => tiles().length === 2);
  expect(app.scenes[0].key).toBe('bookingDetails');
  expect(session.requests('/notifications/').at(-1)!.query).toMatchObject({
    unread_only: 'true',
  });

  await press('Mark all as read');
  await waitUntil(() => !tiles().length);
  expect(session.requests('/notifications/').at(-1)!.query).toMatchObject({
    unread_only: 'true',
  });
});

test('shows an error after the notifications failed to load, until a reload succeeds', async () => {
  session.server.fail('/notifications', 500, {}, 1);
  await render(<Notifications />, session.store);
  await waitUntil(() => screen.queryByRole('alert'));
  await act(() => session.store.dispatch(notifications.actions.getAllNotifications()));
  await waitUntil(() => tiles().length);
  expect(screen.queryByRole('alert')).toBeNull();
});

test('offers a retry at the end of the notifications if the next page fails to load', async () => {
  for (let left = 20; left; left -= 1) session.server.notify(201, 'booking.accepted.by.admin');
  await open();
  const count = tiles().length;
  session.server.fail('/notifications', 500);
  await fireEvent(tiles()[0], 'endReached');
  const retry = () => screen.queryByRole('button', { name: /problem with your connection/ });
  await waitUntil(retry);
  session.server.clearFaults();
  await fireEvent.press(retry()!);
  await waitUntil(() => tiles().length > count && !retry());

  // An error of a later reload is shown at the top again.
  session.server.fail('/notifications', 500);
  await act(() => session.store.dispatch(notifications.actions.getAllNotifications()));
  await waitUntil(() => screen.queryByRole('alert'));
  expect(retry()).toBeNull();
});

test('hides notifications without a title', async () => {
  session.server.data.notifications.find(({ id }) => id === 300)!.data.title = '';
  await open();
  expect(tiles().length).toBeGreaterThan(0);
  expect(
    screen.queryByRole('button', { name: /^You have been assigned to Booking #5,0,0,4/ }),
  ).toBeNull();
});

test.each([0, 3])(
  'loads more pages until a notification with a title is found (%i already shown)',
  async (rows) => {
    const { notifications } = session.server.data;
    for (let left = 20; left; left -= 1) {
      session.server.notify(201, 'booking.accepted.by.admin');
      if (left > rows) notifications[0].data.title = '';
    }
    await open();
    if (rows) await fireEvent(tiles()[0], 'endReached');
    await waitUntil(() => tiles().length > rows);
  },
);

test('stops loading further notifications when the server returns the same page again', async () => {
  const pagination = { total: 20, current_page: 1, total_pages: 2 };
  const response = { data: { notifications: [{ id: 1, data: {} }] }, meta: { pagination } };
  session.server.respond('/notifications', response);
  await open();
  await waitUntil(() => screen.queryByText('No notifications to display'));
  await act(() => new Promise((resolve) => setTimeout(resolve, 300)));
  expect(session.requestLines('/notifications')).toHaveLength(2);
});

test('shows an error instead of "no notifications" if the unread ones can\'t be loaded', async () => {
  await open();
  await press('Mark all as read');
  await waitUntil(() => !state().loading && !screen.queryAllByTestId('unread').length);
  session.server.fail('/notifications', 500, {}, 1);
  await fireEvent.press(screen.getByRole('switch', { name: 'Show only unread' }));
  await waitUntil(() => screen.queryByRole('alert'));
  expect(screen.queryByText('No notifications to display')).toBeNull();
});

test('spells the booking number of a notification to screen readers, but not its date', async () => {
  const notification = session.server.data.notifications.find(({ id }) => id === 300)!;
  session.server.data.notifications = [{ ...notification, created_at: '2026-03-12 14:30:00' }];
  await open();
  screen.getByRole('button', { name: /Booking #5,0,0,4.* 12 \w+ 2026 14:30/ });
});

test('shows the day of recent notifications as "Today" or "Yesterday"', () => {
  const at = (days: number) => dayjs().subtract(days, 'day').format('YYYY-MM-DD 09:30:00');
  const today = dayjs().format('YYYY-MM-DD');
  expect(timeText(at(0), today)).toBe('Today at 09:30');
  expect(timeText(at(1), today)).toBe('Yesterday at 09:30');
  expect(timeText(at(2), today)).toMatch(/^last \S+ at 09:30$/);
  expect(timeText(at(3), today)).toBe(dayjs().subtract(3, 'day').format('DD MMM YYYY [09:30]'));
});
