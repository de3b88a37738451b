import { fireEvent, screen } from '@testing-library/react-native';
import { waitUntil } from '@/components/testing/waitUntil';
import { app } from '@/core/testing/app';
import * as alerts from '@/platform/alert';
import { setUpSession } from '@/store/testing/session';

export const pullToRefresh = () =>
  fireEvent(screen.container.queryAll(({ type }) => type === 'RCTRefreshControl')[0], 'refresh');

export const setUpInterpreter = () => {
  const session = setUpSession();
  const questions: string[] = [];
  beforeEach(() => {
    questions.length = 0;
    // Answer every question with its last button, which is "Yes".
    jest.spyOn(alerts, 'showAlert').mockImplementation((_title, text, buttons) => {
      questions.push(text);
      buttons?.at(-1)?.onPress?.();
    });
  });
  return Object.assign(session, {
    questions,
    state: () => session.store.getState(),
    scenes: () => app.scenes.map(({ key }) => key),
    until: waitUntil,
  });
};
