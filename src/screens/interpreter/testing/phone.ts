import { fireEvent, screen } from '@testing-library/react-native';
import { come } from '@/components/testing/come';
import { app } from '@/core/testing/app';
import * as alerts from '@/platform/alert';
import { openSession } from '@/store/testing/session';

/** Pulls the list down. */
export const pull = () =>
  fireEvent(screen.container.queryAll(({ type }) => type === 'RCTRefreshControl')[0], 'refresh');

/** An interpreter's phone with all that the screens of this folder show. */
export const openInterpreter = () => {
  const phone = openSession();
  const questions: string[] = [];
  beforeEach(() => {
    questions.length = 0;
    // Whoever is asked says yes.
    jest.spyOn(alerts, 'showAlert').mockImplementation((_title, text, buttons) => {
      questions.push(text);
      buttons?.at(-1)?.onPress?.();
    });
  });
  return Object.assign(phone, {
    questions,
    state: () => phone.store.getState(),
    scenes: () => app.scenes.map(({ key }) => key),
    /** Waits for the screen to follow its store. */
    until: come,
  });
};
