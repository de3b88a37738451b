/*
 * Checks what happens to the input when a user leaves a registration form and opens it again. The
 * tests start signed out, type into a field, go back and reopen the same scene. `showAlert` is
 * replaced by a mock that shows nothing, so `answer` presses the buttons of the dialog.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import { setUpSession } from '@/store/testing/session';
import { closeApp, openApp, settle } from './testing/openApp';

const session = setUpSession({ user: null });
const ask = jest.spyOn(alerts, 'showAlert').mockImplementation();
beforeEach(() => ask.mockClear());
afterEach(closeApp);

/**
 * Takes the buttons from the third argument of the latest `showAlert` call. It throws if no dialog
 * was opened or no button has this label.
 */
const answer = (label: string) =>
  act(() => ask.mock.lastCall![2]!.find(({ text }) => text === label)!.onPress?.());
const goBack = async () => {
  await fireEvent.press(screen.getAllByRole('button', { name: get('BACK') })[0]);
  await settle(session);
};
const reopen = async (scene: SceneKey, params?: object) => {
  await act(() => Router.open(scene, params));
  await settle(session);
};

test.each<[SceneKey, string]>([
  ['translatorRegistration', get('ENTER_OR_SELECT_ADDRESS')],
  ['customerRegistration', 'Vänligen skriv in din e-postadress'],
  ['registrationInvoice', get('NAME')],
])('asks before it deletes the input when the user leaves the scene %s', async (scene, label) => {
  await openApp(session, [scene]);
  // Looks the field up each time, because the reopened form may have rendered a new one.
  const field = () => screen.getByLabelText(label);
  await fireEvent.changeText(field(), 'Leyla');
  await goBack();
  await answer(get('NO'));
  expect(field()).toHaveDisplayValue('Leyla');

  await goBack();
  await answer(get('YES'));
  expect(Router.currentScene()).toBe('login');
  await reopen(scene);
  expect(field()).toHaveDisplayValue('');
  await goBack();
  expect(Router.currentScene()).toBe('login');
  // The form was left three times, but the last time it was empty and needed no question.
  expect(ask).toHaveBeenCalledTimes(2);
});

test('keeps the input of a mailed link when the user leaves the registration', async () => {
  session.server.respond('/core/verify/', { data: { verify_customer: {} } });
  const token = 'of-nils';
  await openApp(session, ['customerRegistration', { token }]);
  await fireEvent.changeText(screen.getByLabelText('Namn'), 'Nils');
  await goBack();
  expect(Router.currentScene()).toBe('login');
  await reopen('customerRegistration', { token });
  expect(screen.getByLabelText('Namn')).toHaveDisplayValue('Nils');
  expect(ask).not.toHaveBeenCalled();
});
