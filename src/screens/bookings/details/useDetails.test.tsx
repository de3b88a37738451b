import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { store } from '@/store';
import type { Booking } from '@/store/bookings/records';
import { makeBooking } from '../card/testing/bookings';
import { useLatestBooking } from './useDetails';

const receive = (payload: Booking) =>
  act(() => store.dispatch({ type: 'SET_BOOKING_DETAILS', payload }));
const wrapper = ({ children }: { children: ReactNode }) => (
  <Provider store={store}>{children}</Provider>
);

test('updates the booking in the details only with responses about the same booking', async () => {
  await receive(makeBooking({ reference: 'of an earlier screen' }));
  const missed = makeBooking({ isMissedBooking: true, reserved: false, exclusive_until: null });
  const { result, rerender } = await renderHook(useLatestBooking, {
    initialProps: missed,
    wrapper,
  });
  expect(result.current).toEqual(missed);

  await receive(makeBooking({ id: 1, reference: 'of another' }));
  expect(result.current).toEqual(missed);
  await receive(makeBooking({ reference: 'A7' }));
  expect(result.current).toEqual({ ...missed, reference: 'A7' });

  await rerender(makeBooking({ status_id: 10 }));
  expect(result.current).toEqual({ ...missed, reference: 'A7', status_id: 10 });
});
