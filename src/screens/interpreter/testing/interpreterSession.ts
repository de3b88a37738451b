import { fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { app } from '@/core/testing/app';
import * as alerts from '@/platform/alert';
import { openSession } from '@/store/testing/session';

/** Pulls the list down. */
export const pullToRefresh = () =>
  fireEvent(screen.container.queryAll(({ type }) => type === 'RCTRefreshControl')[0], 'refresh');

/** An interpreter's phone with all that the screens of this folder show. */
export const setUpInterpreter = () => {
  const session = openSession();
  const questions: string[] = [];
  beforeEach(() => {
    questions.length = 0;
    // Whoever is asked says yes.
    jest.spyOn(alerts, 'showAlert').mockImplementation((_title, text, buttons) => {
      questions.push(text);
      buttons?.at(-1)?.onPress?.();
    });
  });
  return Object.assign(session, {
    questions,
    state: () => session.store.getState(),
    scenes: () => app.scenes.map(({ key }) => key),
    /** Waits for the screen to follow its store. */
    until: waitUntil,
  });
};
