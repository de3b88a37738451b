import { fireEvent, screen } from '@testing-library/react-native';
import { Button } from '@/components';
import { render } from '@/components/testing/render';
import { makeBooking } from '../card/testing/bookings';
import { useNotDoneReason } from './NotDoneForm';

function Host() {
  const { askWhyNotConveyed, reasonForm } = useNotDoneReason();
  return (
    <>
      <Button title="One" onPress={() => askWhyNotConveyed(makeBooking())} />
      <Button title="Other" onPress={() => askWhyNotConveyed(makeBooking({ id: 5002 }))} />
      {reasonForm}
    </>
  );
}

test('keeps the typed reason for not conveying a message when the form is closed', async () => {
  await render(<Host />);
  const field = () => screen.getByPlaceholderText(/./);
  const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));

  await press('One');
  await fireEvent.changeText(field(), 'Nobody answered');
  await press(/close|stäng/i);
  await press('One');
  expect(field().props.value).toBe('Nobody answered');
  await press(/close|stäng/i);
  await press('Other');
  expect(field().props.value).toBeFalsy();
});
