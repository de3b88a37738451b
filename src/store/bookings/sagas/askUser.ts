import { cps } from '@redux-saga/core/effects';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { showMessage, type Saga } from '../../kit';

/**
 * Asks the user, and waits for the answer. Returns undefined if something else closes the question.
 */
export function* askUser(question: string): Saga<'yes' | 'no' | undefined> {
  // With a promise instead of `cps`, the saga would end a moment after the answer. If the user
  // pressed the same button again in that moment, the press would be ignored.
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
