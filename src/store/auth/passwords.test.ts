import { app } from '@/core/testing/app';
import { plugInToast } from '@/core/toast';
import { get } from '@/i18n';
import { auth } from '.';
import { leavePasswordScreen } from './passwords';
import { credentials, currentId, currentScene, session, untilLoaded } from './testing/authSession';

const { onLogin, forgotPassword, resetPassword } = auth.actions;

const toasts: string[] = [];
beforeEach(() => {
  toasts.length = 0;
  plugInToast((text) => toasts.push(text));
});

test('changes the password with the mailed link, even if a response is lost', async () => {
  app.scenes.push({ key: 'forgotpassword' });
  session.store.dispatch(forgotPassword('karin@example.com'));
  await untilLoaded();
  expect(toasts).toEqual([get('SUCCESS')]);
  expect(currentScene()!.key).toBe('login');

  const token = session.server.data.mails[0].text.split('/').pop()!;
  const password = 'a new one';
  app.scenes.push({ key: 'resetpassword' });
  const reset = resetPassword({
    email: 'karin@example.com',
    token,
    password,
    password_confirmation: password,
  });
  // The server rejects the second attempt, because the first one has changed the password.
  session.server.dropResponses('/password/reset', 1);
  session.server.fail('/oauth/token', 0, '', 1);
  session.store.dispatch(reset);
  await untilLoaded();
  expect(currentScene()!.params!.label).toBe(get('NETWORK_ERROR'));
  app.scenes.pop();
  session.store.dispatch(reset);
  await untilLoaded();
  expect(toasts).toHaveLength(2);
  session.store.dispatch(onLogin(credentials('karin@example.com', password)));
  await untilLoaded();
  expect(await currentId()).toBe(101);

  session.store.dispatch(resetPassword({ ...reset.payload, password: 'another' }));
  await untilLoaded();
  expect(currentScene()!.params!.label).toBe('This password reset token is invalid.');
});

test('returns a signed-in user from the password screen to the previous scene', () => {
  session.store.dispatch({ type: 'USER_SET_CUSTOMER', userType: 2 });
  app.scenes.push({ key: 'addAccount' }, { key: 'resetpassword' });
  leavePasswordScreen();
  expect(currentScene()!.key).toBe('addAccount');
});

test('shows an error in the password reset form when the e-mail address is unknown', async () => {
  app.scenes.push({ key: 'forgotpassword' });
  session.store.dispatch(forgotPassword('nobody@example.com'));
  await untilLoaded();
  expect(toasts).toEqual([]);
  expect(app.scenes.slice(-2)).toEqual([
    { key: 'forgotpassword' },
    {
      key: 'notificationModal',
      params: {
        notificationType: 'warning',
        label: "We can't find a user with that e-mail address.",
        renderButtons: null,
      },
    },
  ]);
});
