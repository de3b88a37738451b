import type { ActionType } from '@/core/actionTypes';
import type { Action, Fields } from '@/core/appStore';

/** An action creator without arguments. */
export const plain = (type: ActionType) => (): Action => ({ type });

type PayloadOf<Sent> = Sent extends { payload?: any } ? Sent['payload'] : never;

/** What may be undefined may be left out. */
type Payload<Type extends keyof Fields> =
  | PayloadOf<Fields[Type]>
  | (undefined extends PayloadOf<Fields[Type]> ? void : never);

/** An action creator whose one argument is the payload, as the action's fields name it. */
export const carrying =
  <Type extends keyof Fields>(type: Type) =>
  (payload: Payload<Type>) =>
    ({ type, payload }) as unknown as Action<Type>;

/** A mutation that puts the payload, or another of the action's fields, into a field of the state. */
export const set =
  <State extends object, Field extends keyof State, Name extends string = 'payload'>(
    field: Field,
    name = 'payload' as Name,
  ) =>
  (state: State, action: { [field in NoInfer<Name>]?: State[Field] }) =>
    void Object.assign(state, { [field]: action[name] });
