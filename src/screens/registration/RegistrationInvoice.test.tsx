import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import { until } from '@/store/testing/session';
import { RegistrationInvoice } from './RegistrationInvoice';
import {
  addressField,
  press,
  pressBack,
  setUpRegistration,
  type,
} from './testing/registrationSession';

const session = setUpRegistration();
const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();
const missingFields = () => screen.queryAllByText(get('STILL_MISSING')).length;
const registrations = () => session.server.requests('customer/register');

const open = async () => {
  app.scenes.push({ key: 'registrationInvoice' });
  await render(<RegistrationInvoice />, session.store);
  await screen.findByLabelText(get('NAME'));
};
const fillInOrganisation = async () => {
  await type(get('NAME'), 'Nils Berg');
  await type(get('COMPANY_NAME'), 'Nils AB');
  await type(get('DOB'), '556677-8899');
  await fireEvent.changeText(addressField(), 'Storgatan 1');
  await press(get('NEXT'));
};
const fillInAccount = async (email: string) => {
  await type(get('EMAIL'), email);
  await type(get('TELEPHONE'), '0701740605');
  await type(get('PASSWORD'), 'hemligt');
  await type(get('CONFIRM_PASSWORD'), 'hemligt');
  await press(new RegExp(`^${get('CUSTOMER_TYPE')}`));
  await fireEvent.press(screen.getByRole('radio', { name: 'Skola' }));
  await press(get('DONE'));
};
const agree = () => fireEvent.press(screen.getByRole('checkbox', { name: get('VT_AGREE') }));

test('marks missing and too short fields on both pages of the registration', async () => {
  await open();
  await type(get('NAME'), 'N');
  await type(get('COMPANY_NAME'), 'Nils AB');
  await type(get('DOB'), '556677-8899');
  await press(get('NEXT'));
  expect(missingFields()).toBe(2);
  await fillInOrganisation();

  await press(get('NEXT'));
  expect(missingFields()).toBe(5);
  await type(get('EMAIL'), 'karin@example');
  screen.getByText(get('INVALID_EMAIL_ADDRESS'));
});

test('requires matching passwords and accepted terms before it registers a customer', async () => {
  await open();
  await fillInOrganisation();
  await fillInAccount('nils@example.com');
  await type(get('CONFIRM_PASSWORD'), 'hemligt ');
  await press(get('NEXT'));
  screen.getByText(get('ERROR_PASSWORD_CONFIRMATION'));
  await type(get('CONFIRM_PASSWORD'), 'hemligt');
  await press(get('NEXT'));
  screen.getByText(get('ERROR_DIDNT_AGGREE_ON_TERMS'));
  expect(registrations()).toEqual([]);
});

test("keeps the server's error visible on both registration pages until Next is pressed again", async () => {
  await open();
  await fillInOrganisation();
  await fillInAccount('karin@example.com');
  await agree();
  await press(get('NEXT'));
  await screen.findByText('The email has already been taken.');
  await pressBack();
  screen.getByText('The email has already been taken.');
  await press(get('NEXT'));
  expect(screen.queryByText(/already been taken/)).toBeNull();
});

test('registers the customer, even if the response is lost', async () => {
  await open();
  await fillInOrganisation();
  await fillInAccount('nils@example.com ');
  await agree();
  session.server.dropResponses('customer/register', 1);
  await press(get('NEXT'));
  await act(() => until(() => alert.mock.calls.length));
  const [, text, buttons] = alert.mock.lastCall!;
  expect(text).toBe(get('SUCCESS_REGISTRATION'));
  buttons![0].onPress!();
  expect(app.scenes).toEqual([{ key: 'login' }]);
  expect(registrations().at(-1)!.body).toEqual({
    name: 'Nils Berg',
    company_name: 'Nils AB',
    organization_number: '556677-8899',
    booking_address: 'Storgatan 1',
    phone: '0701740605',
    email: 'nils@example.com',
    password: 'hemligt',
    password_confirmation: 'hemligt',
    invoice_type: 'email',
    authorized: true,
    customer_type: 3,
    city: '',
    town: '',
  });
});

test("requires no customer type if the types can't be loaded", async () => {
  session.server.fail('customer-types', 500);
  await open();
  await fillInOrganisation();
  await press(get('NEXT'));
  expect(missingFields()).toBe(4);
});
