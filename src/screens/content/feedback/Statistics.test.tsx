import { act, fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { render } from '@/components/testing/render';
import { dayOf } from '@/core/dates';
import { EventBus } from '@/core/eventBus';
import { get, type TextKey } from '@/i18n';
import * as alerts from '@/platform/alert';
import { setUpSession } from '@/store/testing/session';
import { Statistics } from './Statistics';

const session = setUpSession();
const press = (key: TextKey) => fireEvent.press(screen.getByRole('button', { name: get(key) }));
/** Chooses today as the first or last day, or the same day of last year. */
const choose = async (label: 'FROM' | 'TO', isLastYear = false) => {
  await press(label);
  if (isLastYear)
    await fireEvent(screen.getByRole('slider', { name: get('YEAR') }), 'accessibilityAction', {
      nativeEvent: { actionName: 'decrement' },
    });
  await fireEvent.press(screen.getByText(get('OK')));
};
const requestedDates = () =>
  session.requests('/core/statistics').map(({ query }) => query.date_range);
const setStatistics = (payload: object) =>
  act(() => session.store.dispatch({ type: 'USER_SET_STATISTICS', payload } as never));
const open = async () => {
  await render(<Statistics />, session.store);
  await waitUntil(() => requestedDates().length && !session.store.getState().user.loading);
};

test("shows an error instead of zeros if the statistics can't be loaded", async () => {
  session.server.respond('/core/statistics', {}, 1);
  await open();
  expect(screen.getByRole('alert')).toBeTruthy();
  await press('REFRESH');
  await waitUntil(() => screen.queryByText(get('DETAILS')));
});

test('keeps the statistics of the same period when a reload fails, but hides those of another one', async () => {
  await open();
  session.server.fail('/core/statistics', 500);
  await press('APPLY');
  await screen.findByRole('alert');
  screen.getByText(get('DETAILS'));

  await choose('FROM');
  await choose('TO');
  await press('APPLY');
  await waitUntil(() => requestedDates().length === 3 && !session.store.getState().user.loading);
  expect(screen.queryByText(get('DETAILS'))).toBeNull();
});

test('loads the chosen period if the user returns to the app before it has loaded', async () => {
  await open();
  await choose('FROM');
  await choose('TO');
  session.server.fail('/core/statistics', 500, {}, 1);
  await press('APPLY');
  await waitUntil(() => requestedDates().length === 2);
  await act(async () => EventBus.emit('reloadScreen'));
  await waitUntil(() => requestedDates().length === 3);
  expect(requestedDates()[2]).toBe(requestedDates()[1]);
});

test('sets no flag that blocks the offers when the user returns to the statistics', async () => {
  await open();
  await act(async () => EventBus.emit('reloadScreen'));
  expect(session.store.getState().user.loading).toBe(false);
  await waitUntil(() => requestedDates().length === 2);
});

test('requests no statistics for a period that ends before it begins', async () => {
  const showAlert = jest.spyOn(alerts, 'showAlert').mockReturnValue();
  await open();
  await choose('FROM');
  await choose('TO', true);
  await press('APPLY');
  expect(showAlert).toHaveBeenCalledWith(get('APP_NAME'), get('END_DATE_VALIDATION_CHECK'));
  expect(requestedDates()).toHaveLength(1);
});

test('shows the total of sessions and the percentages of low ratings', async () => {
  await open();
  const low = (...types: string[]) => types.map((type) => ({ type, total: 1 }));
  await setStatistics({
    received: 12,
    booking_type: { phone: 3, video: 1, convey: 2 },
    feedbacks: { total: 9, positive: 7, low_rating: low('phone', 'physical', 'video') },
    top_language: [
      { name: 'Arabiska', total: 8, completed: 5 },
      { name: 'Dari', total: 0, completed: 0 },
    ],
  });
  expect(screen.getAllByText(`6 ${get('SESSIONS')}`)).toHaveLength(1);
  expect(screen.getAllByText(/^1 \| 34% /)).toHaveLength(3);
  screen.getByText('63');
});

test('shows 0 for statistics that the server omits or sends as null', async () => {
  await open();
  await setStatistics({
    received: null,
    booking_type: { phone: null },
    feedbacks: {
      total: null,
      positive: null,
      low_rating: [null, { type: 'phone', total: null }],
    },
    top_language: [null],
  });
  expect(screen.getAllByText(`0 ${get('SESSIONS')}`)).toHaveLength(5);
  await setStatistics({});
  expect(screen.getAllByText('0')).toHaveLength(8);
  expect(screen.queryByText(/NaN|undefined/)).toBeNull();
});

test('filters the statistics by period only when both dates are chosen', async () => {
  await open();
  await choose('FROM');
  await press('APPLY');
  await waitUntil(() => requestedDates().length === 2 && !session.store.getState().user.loading);
  await choose('TO');
  await press('APPLY');
  await waitUntil(() => requestedDates().length === 3 && !session.store.getState().user.loading);
  await press('RESET');
  await waitUntil(() => requestedDates().length === 4);
  const today = dayOf();
  expect(requestedDates()).toEqual([undefined, undefined, `due,${today},${today}`, undefined]);
  expect(screen.getAllByText('YYYY-MM-DD')).toHaveLength(2);
});
