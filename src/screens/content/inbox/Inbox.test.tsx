import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { EventBus } from '@/core/eventBus';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { setUpSession } from '@/store/testing/session';
import type { Ticket } from '@/store/user/records';
import { Inbox } from './Inbox';
import { ticket } from './testing/ticket';

const SAMIRA = 201;
const session = setUpSession();

test('lists conversations with their deadlines, and marks unread ones', async () => {
  const show = (payload: Ticket[]) =>
    act(() => session.store.dispatch({ type: 'USER_SET_INBOX', payload }));
  session.server.fail('/api/inbox', 500, {}, 1);
  await render(<Inbox />, session.store);
  await screen.findByRole('alert');
  expect(screen.queryByText(get('NO_DATA'))).toBeNull();

  const comment = { id: 1, body: '', updated_at: '', author: null };
  const deadline_date = '2024-03-05 14:30:00';
  await show([
    ticket({ unread_reply: 1, comments: [comment, { ...comment, id: 2 }], deadline_date }),
    ticket({ id: 2, title: 'Faktura', unread_reply: 0 }),
  ]);
  expect(screen.getAllByTestId('unread')).toHaveLength(1);
  expect(screen.getByText('3')).toBeTruthy();
  expect(screen.getByText(/^Please reply before 05 mar 2024 14:30$/i)).toBeTruthy();
  expect(screen.getAllByText('s')).toHaveLength(2);
  await fireEvent.press(
    screen.getByRole('button', { name: /^samira, Unread, #9 0 0 2, Parkering vid tingsrätten/ }),
  );
  expect(app.scenes.at(-1)).toMatchObject({ key: 'thread', params: { thread: { id: 9002 } } });
});

test('shows a spinner when the user returns during the first load, but not after it', async () => {
  session.server.data.tickets.length = 0;
  const countLoads = () => session.requestLines('/inbox?').length;
  const isLoading = () => session.store.getState().user.loading;
  const release = session.server.hold('/inbox?');
  await render(<Inbox />, session.store);
  await waitUntil(() => countLoads() === 1);
  await act(async () => EventBus.emit('reloadScreen'));
  await waitUntil(() => countLoads() === 2);
  expect([isLoading(), screen.queryByText(get('NO_DATA'))]).toEqual([true, null]);
  release();
  await screen.findByText(get('NO_DATA'));

  await act(async () => EventBus.emit('reloadScreen'));
  // Offers can't be pressed while this flag is set.
  expect(isLoading()).toBe(false);
  await waitUntil(() => countLoads() === 3);
  screen.getByText(get('NO_DATA'));
});

test('reloads the inbox for a new message, but not while another tab is open', async () => {
  app.scenes.push({ key: 'subInbox' });
  await render(<Inbox />, session.store);
  await session.store.waitForAction('USER_SET_INBOX');
  session.server.sendInboxMessage(SAMIRA, 'Which garage?');
  session.store.dispatch({ type: 'GET_NOTIFICATIONS' });
  await screen.findByRole('button', { name: /Meddelande från Vantorel/ });

  await waitUntil(() => !session.store.getState().user.loading);
  const countLoads = () => session.requestLines('/inbox?').length;
  const before = countLoads();
  app.scenes.push({ key: 'subPotentialbooking' });
  const newest = () => session.store.getState().notifications.notifications[0].id;
  const known = newest();
  session.server.sendInboxMessage(SAMIRA, 'Hello?');
  session.store.dispatch({ type: 'GET_NOTIFICATIONS' });
  await waitUntil(() => newest() !== known);
  expect(session.store.getState().user.loading).toBe(false);
  expect(countLoads()).toBe(before);
});
