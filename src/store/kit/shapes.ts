import type { ActionType } from '@/core/actionTypes';
import type { Action } from '@/core/appStore';

/** An action creator without arguments. */
export const plain = (type: ActionType) => (): Action => ({ type });

/** An action creator whose one argument is the payload. */
export const carrying =
  <Payload>(type: ActionType) =>
  (payload: Payload): Action => ({ type, payload });

/** A mutation that puts the payload into a field. */
export const set =
  <State extends object>(field: keyof State) =>
  (state: State, { payload }: { payload?: any }) =>
    void Object.assign(state, { [field]: payload });
