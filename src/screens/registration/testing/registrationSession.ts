/*
 * Sets up registration tests and gives them short helpers that work the form by its labels, and
 * answer the scenes it opens by taking them off `app.scenes`.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { startGoogleServices } from '@/platform/googleServices';
import { setUpSession, until } from '@/store/testing/session';
import { appSettingsFor } from '../../../../dev-server';
import { forgetOpenForm } from '../persistedForm';

/** A session without a signed-in user, with the address search of the local server. */
export const setUpRegistration = () => {
  const session = setUpSession({ user: null });
  // Runs before each test, so that a form left open by one test doesn't reappear in the next.
  beforeEach(() => {
    startGoogleServices({
      key: 'key',
      devServerUrl: appSettingsFor(session.server.url).GOOGLE_API_PATH,
    });
    forgetOpenForm();
  });
  return session;
};

export const field = (name: string) => screen.getByLabelText(name);
export const type = (name: string, text: string) => fireEvent.changeText(field(name), text);
export const addressField = () => field(get('ENTER_OR_SELECT_ADDRESS'));
export const press = (name: string | RegExp) =>
  fireEvent.press(screen.getByRole('button', { name }));

/** Presses the "Back" button of the form. The header has another one. */
export const pressBack = () =>
  fireEvent.press(screen.getAllByRole('button', { name: get('BACK') }).at(-1)!);

export const choose = (...names: string[]) =>
  act(() => {
    // The list to choose from must be the top scene. Removing it here stands for the list closing
    // after the choice.
    const { choices, onFinish } = app.scenes.pop()!.params!;
    onFinish(choices.filter((choice: { name: string }) => names.includes(choice.name)));
  });

export const nextMessage = async (): Promise<string> => {
  // Waits until the message is on top, since it may only follow a server response.
  await act(() => until(() => app.scenes.at(-1)?.key === 'notificationModal'));
  return app.scenes.pop()!.params!.label;
};
export const submit = async (name: string) => {
  await press(name);
  return nextMessage();
};
