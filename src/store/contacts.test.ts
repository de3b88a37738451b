import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { mockDevice } from '@/platform/testing/mockDevice';
import { contacts } from './contacts';
import { setUpSession, until } from './testing/session';

const session = setUpSession({ modules: [contacts] });

const inquiry = {
  name: 'Samira',
  email: 'samira@example.com',
  subject: 'Lön',
  message: 'När kommer den?',
  recipients: 'pay@example.com',
};

test('keeps the contact form and shows a warning when the response is empty', async () => {
  session.server.respond('/core/contacts', '');
  const clearForm = jest.fn();
  session.store.dispatch(contacts.actions.send(inquiry, clearForm));
  await until(() => app.scenes.length);
  expect(app.scenes[0].params).toMatchObject({ notificationType: 'warning' });
  expect(clearForm).not.toHaveBeenCalled();
});

test.each([
  [true, 'success', 'MESSAGE_SENT'],
  [false, 'warning', 'SOMETHING_WENT_WRONG'],
])(
  'tells the user whether the contact form was sent (device online: %s)',
  async (connected, notificationType, key) => {
    mockDevice.connected = connected;
    const clearForm = jest.fn();
    session.store.dispatch(contacts.actions.send(inquiry, clearForm));
    expect(session.store.getState().contacts.loading).toBe(true);
    await until(() => app.scenes.length);
    expect(app.scenes[0].params).toMatchObject({ notificationType, label: get(key) });
    expect(clearForm).toHaveBeenCalledTimes(connected ? 1 : 0);
    expect(session.requestLines('/contacts')).toHaveLength(connected ? 1 : 0);
  },
);
