import { fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { get } from '@/i18n';
import { makeBooking } from '../card/testing/bookings';
import { EmailConfirmation } from './steps';

test('sends the confirmation of a cancellation once to each valid e-mail address', async () => {
  const email = (recipient: string) => ({ type: 'email', recipient }) as const;
  const sms = { type: 'sms', recipient: '070' } as const;
  const notification_types = [
    email('a@x.example'),
    sms,
    email('a@x.example'),
    email('b@x.example'),
  ];
  const onPressConfirm = jest.fn();
  await render(
    <EmailConfirmation
      booking={makeBooking({ notification_types })}
      onPressBack={() => {}}
      onPressConfirm={onPressConfirm}
    />,
  );
  const confirm = () => fireEvent.press(screen.getByRole('button', { name: get('CONFIRM') }));
  const write = (text: string) => fireEvent.changeText(screen.getByLabelText(get('EMAIL')), text);
  await write('anna@example');
  await confirm();
  expect(onPressConfirm).not.toHaveBeenCalled();
  await write('');
  await confirm();
  expect(onPressConfirm).toHaveBeenCalledWith(
    ['a@x.example', 'b@x.example'].map((address) => ({ name: address, email: address })),
  );
});
