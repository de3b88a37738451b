import { cps } from '@redux-saga/core/effects';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { showMessage, type Saga } from '../../kit';

/**
 * Asks the user, and waits for the answer. Returns undefined if something else closes the question.
 */
export function* askUser(question: string): Saga<'yes' | 'no' | undefined> {
  // Use `cps`: with a promise, the saga would still run for a moment after the answer, and a new
  // press on the button that started it would be ignored as a repetition.
  return yield cps((respond: (error: null, answer?: 'yes' | 'no') => void) => {
    let isAnswered = false;
    const answer = (choice: 'yes' | 'no') => () => {
      isAnswered = true;
      Router.pop();
      respond(null, choice);
    };
    showMessage('warning', question, {
      renderButtons: modalButtons(
        { title: get('NO'), color: 'gray', onPress: answer('no') },
        { title: get('YES'), onPress: answer('yes') },
      ),
      onClosed: () => void (isAnswered || respond(null)),
    });
  });
}
