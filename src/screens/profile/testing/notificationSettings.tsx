/*
 * Helpers for tests of the notification settings: they find controls, read messages and render the
 * screen for an interpreter. `setUpInterpreter` registers hooks, so call it while tests are being
 * defined, then call `openSettings` inside each test.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { waitUntil } from '@/components/testing/waitUntil';
import { app } from '@/core/testing/app';
import { setUpSession } from '@/store/testing/session';
import { ProfileSettings } from '../ProfileSettings';

export const press = (name: string | RegExp) =>
  fireEvent.press(screen.getByRole('button', { name }));
/**
 * False means that no such switch is on: it may be off or absent.
 */
export const isOn = (name: string | RegExp) =>
  screen.queryByRole('switch', { name, checked: true }) !== null;
/** A sound to choose. List 0 is for immediate offers, list 1 for all others. */
export const soundOption = (name: string, list = 0) => screen.getAllByRole('radio', { name })[list];
/**
 * A scene without a label gives undefined, so positions match the stack.
 */
export const messageTexts = () => app.scenes.map(({ params }) => params?.label);

export const setUpInterpreter = () => {
  const session = setUpSession();
  beforeEach(async () => {
    await act(() => session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: 'en' }));
  });
  const isIdle = () => {
    const { loading, isFetching } = session.store.getState().user;
    return !loading && !isFetching;
  };
  return {
    session,
    isIdle,
    // Looks the person up at each call, so it reflects what the server has saved.
    samira: () => session.server.data.people.find(({ id }) => id === 201)!,
    savedPreferences: () => session.requests('POST /api/v3/core/user-notification-preference'),
    async openSettings() {
      await render(<ProfileSettings />, session.store);
      // Wait for the request first: before it starts, the store can already look idle.
      await waitUntil(() => session.server.requests('GET /api/v3/core/users/profile').length);
      await waitUntil(isIdle);
    },
  };
};
