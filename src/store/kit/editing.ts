import type { ActionType } from '@/core/actionTypes';
import { Router } from '@/core/router';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import { busy } from './busy';
import { fetchOwn } from './fetchOwn';
import { put } from './effects';

/**
 * Workers that change an entry of a list of the user's own: behind the module's spinner, after which
 * the list is loaded as it has become. Until the back-end has taken a change its editor stays open.
 */
export const editing =
  (spinner: ActionType, reload: ActionType) =>
  <Change>(request: (change: Change) => Promise<unknown>, notice: string, leave?: () => void) =>
    function* ({ payload: change }: { payload: Change }): Generator<any, void, any> {
      const editor = Router.currentScene();
      yield* busy(spinner, fetchOwn(request, change));
      yield put({ type: reload });
      // Whoever has left it meanwhile stays where they are.
      if (Router.currentScene() === editor) leave?.();
      showToast(get(notice));
    };
