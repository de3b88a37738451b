import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { phone as device } from '@/platform/testing/phone';
import { openSessionOf, until } from './testing/session';
import { contacts } from './contacts';

const phone = openSessionOf(contacts);

const inquiry = {
  name: 'Samira',
  email: 'samira@example.com',
  subject: 'Lön',
  message: 'När kommer den?',
  recipients: 'pay@example.com',
};

test("an empty answer is nobody's word that an inquiry came", async () => {
  phone.agency.fail('/core/contacts', 200, '');
  const clearForm = jest.fn();
  phone.store.dispatch(contacts.actions.send(inquiry, clearForm));
  await until(() => app.scenes.length);
  expect(app.scenes[0].params).toMatchObject({ notificationType: 'warning' });
  expect(clearForm).not.toHaveBeenCalled();
});

test.each([
  [true, 'success', 'MESSAGE_SENT'],
  [false, 'warning', 'SOMETHING_WENT_WRONG'],
])('an inquiry while the phone is online: %s', async (connected, notificationType, key) => {
  device.connected = connected;
  const clearForm = jest.fn();
  phone.store.dispatch(contacts.actions.send(inquiry, clearForm));
  expect(phone.store.getState().contacts.loading).toBe(true);
  await until(() => app.scenes.length);
  expect(app.scenes[0].params).toMatchObject({ notificationType, label: get(key) });
  expect(clearForm).toHaveBeenCalledTimes(connected ? 1 : 0);
  expect(phone.requests('/contacts')).toHaveLength(connected ? 1 : 0);
});
