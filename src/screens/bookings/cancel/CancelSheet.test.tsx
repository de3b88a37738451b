import { act, fireEvent, screen } from '@testing-library/react-native';
import { Button } from '@/components';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { dayjs } from '@/core/dates';
import { EventBus } from '@/core/eventBus';
import { app } from '@/core/testing/app';
import { get, type TextKey } from '@/i18n';
import { store } from '@/store';
import type { Booking } from '@/store/bookings/records';
import { setUpSession } from '@/store/testing/session';
import { makeBooking } from '../card/testing/bookings';
import { useCancelSheet } from './CancelSheet';

const session = setUpSession();
const press = async (name: TextKey) =>
  fireEvent.press(await screen.findByRole('button', { name: get(name) }));

type Props = { booking?: Booking; title?: string };

function Host({ booking = makeBooking(), title = 'Cancel it' }: Props) {
  const { cancelInSteps, cancelSheet } = useCancelSheet();
  return (
    <>
      <Button title={title} onPress={() => cancelInSteps(booking)} />
      {cancelSheet}
    </>
  );
}

const recipients = (recipient: string) => [{ type: 'email', recipient }] as const;

const addRecipient = async (email: string) => {
  const field = await screen.findByLabelText(get('EMAIL'));
  await fireEvent.changeText(field, email);
  await fireEvent(field, 'submitEditing');
};

test('loads the current e-mail recipients whenever the sheet opens', async () => {
  await session.signIn(101);
  const due = dayjs().add(7, 'days').format('YYYY-MM-DD 10:00:00');
  const stored = session.addBooking({
    customer_id: 101,
    due,
    notification_types: [...recipients('old@x.example')],
  });
  const { id, type, status_id } = stored;
  await render(<Host booking={{ id, type, status_id, due }} />, session.store);
  const choose = async () => {
    await fireEvent.press(screen.getByText('Cancel it'));
    await press('NO_JUST_CANCEL_BOOKIN');
  };
  await choose();
  await screen.findByText('old@x.example');

  stored.notification_types = [...recipients('new@x.example')];
  session.server.fail(`/core/bookings/${id}?`, 0, '', 1);
  await choose();
  await fireEvent.press(await screen.findByText(get('REFRESH')));
  await screen.findByText('new@x.example');
  await press('CONFIRM');
  await waitUntil(() => session.requests('/cancel').length);
  expect(session.requests('/cancel')[0].body).toMatchObject({ 'emails[0]': 'new@x.example' });
});

test('cancels a booking that can’t be loaded, and proposes its recipients once they are', async () => {
  await session.signIn(101);
  const stored = session.addBooking({
    id: 7200,
    customer_id: 101,
    notification_types: [...recipients('saved@x.example')],
  });
  const { id, type, status_id, due } = stored;
  await render(<Host booking={{ id, type, status_id, due }} />, session.store);
  const cancel = async () => {
    await fireEvent.press(screen.getByText('Cancel it'));
    await press('NO_JUST_CANCEL_BOOKIN');
    await screen.findByText(get('RECIPIENTS_NOT_LOADED'));
    await press('CONFIRM');
  };
  session.server.fail(`/core/bookings/${id}?`, 500);
  await cancel();
  await waitUntil(() => app.scenes.length);
  session.server.clearFaults();
  await fireEvent.press(screen.getByText('Cancel it'));
  await press('NO_JUST_CANCEL_BOOKIN');
  await screen.findByText('saved@x.example');

  session.server.fail(`/core/bookings/${id}?`, 500);
  await cancel();
  await waitUntil(() => stored.status_id === 5);
});

test('names the booking in each step', async () => {
  await session.signIn(101);
  const { id, type, status_id } = session.addBooking({ customer_id: 101 });
  const due = '2039-01-03 10:35:00';
  await render(<Host booking={{ id, type, status_id, due }} />, session.store);
  await fireEvent.press(screen.getByText('Cancel it'));
  for (const next of [
    'NO_JUST_CANCEL_BOOKIN',
    'BACK',
    'YES_CANCEL_BOOKIN_AND_CONVEY_MESSAGE',
  ] as const) {
    await screen.findByText(/2039-01-03 10:35/);
    await press(next);
  }
  await screen.findByLabelText(get('MESSAGE_TO_CONVEY'));
  screen.getByText(/2039-01-03 10:35/);
});

test('proposes the typed recipients again after the cancellation has failed', async () => {
  await session.signIn(101);
  const { id, type, status_id, due } = session.addBooking({ customer_id: 101 });
  await render(<Host booking={{ id, type, status_id, due }} />, session.store);
  const choose = async () => {
    await fireEvent.press(screen.getByText('Cancel it'));
    await press('NO_JUST_CANCEL_BOOKIN');
  };
  await choose();
  await addRecipient('anna@x.example');
  session.server.fail('/cancel', 422, { message: 'Not now' }, 1);
  await press('CONFIRM');
  await waitUntil(() => app.scenes.some(({ params }) => params?.label === 'Not now'));
  await choose();
  await screen.findByText('anna@x.example');
});

test('proposes only the saved recipients when the customer goes back, or cancels another booking', async () => {
  await session.signIn(101);
  const [first, second] = ['first', 'second'].map((name) =>
    session.addBooking({
      customer_id: 101,
      notification_types: [...recipients(`${name}@x.example`)],
    }),
  );
  const listed = ({ id, type, status_id, due }: typeof first) => ({ id, type, status_id, due });
  await render(<Host booking={listed(first)} />, session.store);
  await fireEvent.press(screen.getByText('Cancel it'));
  await press('NO_JUST_CANCEL_BOOKIN');
  await screen.findByText('first@x.example');
  await addRecipient('anna@x.example');
  await press('BACK');
  await press('NO_JUST_CANCEL_BOOKIN');
  await screen.findByText('first@x.example');
  expect(screen.queryByText('anna@x.example')).toBeNull();

  await addRecipient('anna@x.example');
  session.server.fail('/cancel', 422, { message: 'Not now' }, 1);
  await press('CONFIRM');
  await waitUntil(() => app.scenes.some(({ params }) => params?.label === 'Not now'));
  await screen.rerender(<Host booking={listed(second)} />);
  await fireEvent.press(screen.getByText('Cancel it'));
  await press('NO_JUST_CANCEL_BOOKIN');
  await screen.findByText('second@x.example');
  expect(screen.queryByText(/^(first|anna)@/)).toBeNull();
});

test('keeps the typed message when a push notification closes the cancellation sheet', async () => {
  const { id, type, status_id, due } = session.addBooking({ customer_id: 101 });
  await render(<Host booking={{ id, type, status_id, due }} />, session.store);
  const field = () => screen.findByLabelText(get('MESSAGE_TO_CONVEY'));
  const openForm = async () => {
    await fireEvent.press(screen.getByText('Cancel it'));
    await press('YES_CANCEL_BOOKIN_AND_CONVEY_MESSAGE');
  };
  await openForm();
  await fireEvent.changeText(await field(), 'Come on Friday');
  await act(() => EventBus.emit('ON_CLICKED_PUSH_NOTIFICATION', true));
  await waitUntil(() => !screen.queryByLabelText(get('MESSAGE_TO_CONVEY')));
  await openForm();
  expect((await field()).props.value).toBe('Come on Friday');

  await press('BACK');
  await press('YES_CANCEL_BOOKIN_AND_CONVEY_MESSAGE');
  expect((await field()).props.value).toBe('');
});

test('shows the confirmation of a message only in the sheet where it was ordered', async () => {
  jest.useFakeTimers();
  await render(
    <>
      <Host title="List" />
      <Host title="Details" />
    </>,
  );
  const wait = () => act(() => jest.advanceTimersByTime(1000));
  await fireEvent.press(screen.getByRole('button', { name: 'Details' }));
  await wait();
  await act(() => {
    store.dispatch({ type: 'SET_BOOKING_DETAILS', payload: makeBooking({ id: 7000 }) });
    store.dispatch({ type: 'CONVEY_SET_OPEN_NEXT_SHEET', payload: true });
  });
  // Simulates the details of the cancelled booking, which reload below the sheet.
  await act(() => store.dispatch({ type: 'SET_BOOKING_DETAILS', payload: makeBooking() }));
  await wait();
  expect(screen.getAllByText(get('CONVEY_BOOKING_CREATED'))).toHaveLength(1);
  expect(store.getState().bookings.showConveyNextSheet).toBe(false);
  await fireEvent.press(screen.getByRole('button', { name: 'OK' }));
  await wait();
  expect(app.scenes.at(-1)!.params!.renderHtml).toMatch(/7000.*5001/);
  jest.useRealTimers();
});
