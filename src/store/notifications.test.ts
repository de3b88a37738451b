/*
 * Checks the notifications module from dispatched action to resulting state, against server data
 * that the tests can edit. They cover paging, the unread filter, reloading, marking as read, and
 * what is left after a failed, held or outdated request. Several tests hold a request back or let
 * it fail a set number of times, to fix the order in which answers arrive.
 */
import { app } from '@/core/testing/app';
import { notifications as notificationsModule } from './notifications';
import { setUpSession, until } from './testing/session';

const { actions } = notificationsModule;
const session = setUpSession({ modules: [notificationsModule] });
const state = () => session.store.getState().notifications;
const ids = () => state().notifications.map(({ id }) => id);

/**
 * Compares the list by identity, because a reload may bring equal content, and `SET_NOTIFICATIONS`
 * stores a new array each time. This suits only requests that succeed: a failed one leaves the
 * same array in place.
 */
const load = async (...options: Parameters<typeof actions.getAllNotifications>) => {
  const before = state().notifications;
  session.store.dispatch(actions.getAllNotifications(...options));
  await until(() => state().notifications !== before);
};

test('loads notifications with their totals, page by page or only unread ones', async () => {
  await load();
  expect(ids()).toEqual([300, 301, 302, 303, 304, 305, 306, 307, 308, 309]);
  expect(state()).toMatchObject({ total_notifications: 3, total_messages: 0 });
  expect(state().meta!.pagination).toMatchObject({ current_page: 1, total_pages: 2 });

  // The second page is appended: 10 loaded entries and 2 more make 12.
  await load({ page: 2 });
  expect(ids()).toHaveLength(12);
  await load({ unread_only: true });
  expect(ids()).toEqual([300, 301, 302]);
});

test('reloads all pages of notifications in one request, and keeps the filter', async () => {
  const { notifications } = session.server.data;
  await load();
  await load({ page: 2 });
  // Changed on the server after both pages were loaded, so only a real reload can bring it into
  // the state.
  notifications.find(({ id }) => id === 300)!.read_at = '2030-01-01 10:00:00';
  const before = session.requestLines('/notifications').length;
  await load({ again: true });
  expect(ids()).toHaveLength(12);
  // Twelve entries span two pages, so the reload asks for 20 at once instead of sending a request
  // per page.
  expect(session.requestLines('/notifications')).toHaveLength(before + 1);
  expect(state().notifications[0].read_at).not.toBeNull();
  // The single large page is translated back into pages of 10, so that the next page to load is
  // still the right one.
  expect(state().meta!.pagination.current_page).toBe(2);
  await load({ unread_only: true });
  // Passes no filter, yet gets unread entries only: `again` leaves the stored filter as it is.
  // Entry 300 was read above, which leaves 301 and 302.
  await load({ again: true });
  expect(ids()).toEqual([301, 302]);
  session.store.dispatch(actions.markNotifcationAsRead());
  await until(() => !ids().length);
});

test('loads the next page of notifications even if the list is reloaded meanwhile', async () => {
  await load();
  const release = session.server.hold('page=2');
  session.store.dispatch(actions.getAllNotifications({ page: 2 }));
  await until(() => session.requestLines('page=2').length);
  // Only 10 entries are loaded at this point, but page 2 has been asked for. The reload therefore
  // has to cover max(2, 1) * 10 = 20 entries.
  session.store.dispatch(actions.getAllNotifications({ again: true }));
  release();
  await until(() => ids().length === 12);
});

test('accepts unread counts that are strings, and skips notifications that are null', async () => {
  const counts = { total_unread_notifications: '3', total_unread_inbox_notifications: '1' };
  session.server.respond('/notifications', { data: { notifications: [null] }, ...counts });
  await load();
  expect(state()).toMatchObject({ total_notifications: 3, total_messages: 1, notifications: [] });
});

test('moves a new notification to the front of the list without duplicating it', async () => {
  await load();
  const { meta } = state();
  // The fetched entry now differs from the listed one, so comparing whole entries would keep both.
  // Only the comparison by id removes the old one.
  session.server.data.notifications.find(({ id }) => id === 303)!.read_at = '2030-01-01 10:00:00';
  session.store.dispatch(actions.getNotification('blog.created'));
  await until(() => ids()[0] === 303);
  expect(ids()).toEqual([303, 300, 301, 302, 304, 305, 306, 307, 308, 309]);
  // The answer to the request for one notification has page information of its own, which must not
  // replace that of the list.
  expect(state().meta).toEqual(meta);
});

test.each([
  ['shows both when two new notifications arrive together', [901, 902], 200],
  ['shows a new notification when the request for it fails', [901], 500],
])('%s', async (_, newIds, status) => {
  await load();
  // Matches only the request for the newest notification. The list request has no type, so the
  // reload that follows can succeed.
  if (status !== 200) session.server.fail('type=blog.created', status);
  const { notifications } = session.server.data;
  // A date later than the others puts the new entries on the first page, where the reload finds
  // them.
  const created_at = '2040-01-01 10:00:00';
  for (const id of newIds) {
    notifications.push({ ...notifications.find((each) => each.id === 303)!, id, created_at });
    session.store.dispatch(actions.getNotification('blog.created'));
  }
  await until(() => newIds.every((id) => ids().includes(id)));
});

test('runs the callback only after the notification was marked as read', async () => {
  const callback = jest.fn();
  session.server.fail('PUT /api/v3/core/notifications', 500, {}, 1);
  session.store.dispatch(actions.updateNotification({ id: 300, callback }));
  // Waits for the first write, so that the one planned failure hits notification 300 and not 301.
  await until(() => session.requestLines('PUT').length === 1);
  session.store.dispatch(actions.updateNotification({ id: 301, callback }));
  await until(() => callback.mock.calls.length);
  // One call for two updates: the failed update must not run its callback.
  expect(callback).toHaveBeenCalledTimes(1);
  const unread = session.server.data.notifications.filter((each) => !each.read_at);
  expect(unread.map(({ id }) => id)).toEqual(expect.arrayContaining([300, 302]));
  expect(unread.map(({ id }) => id)).not.toContain(301);
});

test.each([
  ['notifications', actions.markNotifcationAsRead, { total_notifications: 0, total_messages: 1 }],
  ['inbox messages', actions.markAsReadInbox, { total_notifications: 2, total_messages: 0 }],
])('marks all %s as read and shows a spinner meanwhile', async (_what, mark, counts) => {
  // Turns one of the three unread notifications into an inbox message. The totals are then 2 and
  // 1, and marking one kind must leave the other total untouched.
  session.server.data.notifications.find(({ id }) => id === 300)!.inbox = true;
  session.store.dispatch(mark());
  expect(state()).toMatchObject({ loading: true, isFetching: true });
  await until(() => !state().loading);
  expect(state()).toMatchObject({ ...counts, isFetching: false });
  expect(ids()).toHaveLength(10);
});

test('shows a message when the notifications cannot be marked as read', async () => {
  session.server.fail('/markasread', 500, {});
  session.store.dispatch(actions.markNotifcationAsRead());
  await until(() => app.scenes.length);
  expect(app.scenes).toMatchObject([{ key: 'notificationModal' }]);
});

test('signs the user out when a request fails because the session has expired', async () => {
  session.server.data.tokens.clear();
  session.store.dispatch(actions.markNotifcationAsRead());
  await session.store.waitForAction('AUTH_ON_LOGOUT');
  await until(() => app.scenes.length);
  // A single label means that the failed marking shows no second message besides the request to
  // sign in.
  expect(app.scenes.map(({ params }) => params!.label)).toEqual(['Please signin again']);
});

test('keeps the loaded notifications and hides the spinner when another page fails to load', async () => {
  await load();
  session.server.fail('/notifications', 500);
  session.store.dispatch(actions.getAllNotifications({ page: 2 }, true));
  expect(state().loading).toBe(true);
  await until(() => !state().loading);
  // The 10 entries of the first page survive, because a failed load never reaches
  // `SET_NOTIFICATIONS`.
  expect(ids()).toHaveLength(10);
});

test('loads the first page of notifications again when the filter has changed', async () => {
  await load();
  session.server.fail('/notifications', 500, {}, 1);
  session.store.dispatch(actions.getAllNotifications({ unread_only: true }, true));
  await until(() => !state().loading);
  // The changed filter has set `current_page` to 0 although the request failed, so this gives 0 +
  // 1 = 1. Page 1 replaces the old list, where page 2 would have been appended to it.
  const page = state().meta!.pagination.current_page + 1;
  await load({ page, unread_only: true });
  expect(ids()).toEqual([300, 301, 302]);
});

test('ignores notifications that arrive after the account has changed', async () => {
  const release = session.server.hold('/notifications');
  session.store.dispatch(actions.getAllNotifications(undefined, true));
  await until(() => session.requestLines('/notifications').length);
  // Changes the account while the request is held, so its answer belongs to the previous user.
  await session.signIn(202);
  release();
  // The spinner has to go away even though the answer is dropped.
  await until(() => !state().loading);
  expect(ids()).toEqual([]);
});
