import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import type { Booking } from '@/store/bookings/records';
import { makeBooking } from '../card/testing/bookings';
import { useNotDoneReason } from './useNotDoneReason';

let ask: (booking: Booking) => void;

function Asking() {
  const { askReason, reasonForm } = useNotDoneReason();
  ask = askReason;
  return reasonForm || null;
}

test('a reason stays with its booking, and never comes up for another', async () => {
  const [one, other] = [makeBooking(), makeBooking({ id: 5002 })];
  await render(<Asking />);
  const field = () => screen.getByPlaceholderText(/./).props.value;

  await act(() => ask(one));
  await fireEvent.changeText(screen.getByPlaceholderText(/./), 'Nobody answered');
  await fireEvent.press(screen.getByRole('button', { name: /close|stäng/i }));
  await act(() => ask(one));
  expect(field()).toBe('Nobody answered');
  await act(() => ask(other));
  expect(field()).toBeFalsy();
});
