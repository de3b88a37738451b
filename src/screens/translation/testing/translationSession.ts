/*
 * Shared set-up for tests that act as a customer ordering a translation. It fills the store with
 * three languages, and offers helpers that press elements, attach documents and wait for a scene
 * to open.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { mockDevice } from '@/platform/testing/mockDevice';
import '@/store/testing/fastTimers';
import { setUpSession, until } from '@/store/testing/session';

const makeLanguage = (id: number, name: string) => ({ id, name, language: name });
export const arabic = makeLanguage(3, 'Arabiska');
export const english = makeLanguage(15, 'Engelska');
export const swedish = makeLanguage(72, 'Svenska');

export const setUpCustomer = () => {
  const session = setUpSession({ user: 101 });
  // Registers a hook, so `setUpCustomer` must be called outside the tests themselves.
  beforeEach(() => {
    const payload = [arabic, english, swedish];
    session.store.dispatch({ type: 'LANGUAGES_SET_ALL_LANGUAGES', payload });
  });
  return Object.assign(session, {
    /** Picks a document with this number of words, and waits until it is uploaded. */
    async attach(name: string, words: number) {
      await press('button', get('CLICK_ICON_TO_UPLOAD_DOCUMENT'));
      // Takes the opened scene off the stack and calls its callback directly, in place of a real
      // picker.
      const { callback } = app.scenes.pop()!.params!;
      const uri = mockDevice.addFile(name, 'ord '.repeat(words));
      await act(() => callback({ uri, name, type: 'text/plain' }));
      await act(() => until(() => !session.store.getState().bookings.loading));
    },
  });
};

/**
 * Presses the last match if several elements share the name, and throws if there is none.
 */
export const press = (role: 'button' | 'radio' | 'checkbox', name: string | RegExp) =>
  fireEvent.press(screen.getAllByRole(role, { name }).at(-1)!);
export const waitForScene = (key: string) => act(() => until(() => app.scenes.at(-1)?.key === key));
