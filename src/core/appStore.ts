import type { ActionType } from './actionTypes';

/** The state of the whole store. Each store module adds its own state here. */
export interface RootState {}

/**
 * The fields of each action. Each store module adds its own actions here; action creators, sagas,
 * reducers and `put` take their types from it. An action without an entry has no payload.
 */
export interface ActionFields {}

export type Action<Type extends ActionType = ActionType> = {
  type: Type;
  /** The `id` of the form that dispatches the action. On success, only this form is closed. */
  formId?: string;
} & ([Type] extends [keyof ActionFields]
  ? ActionFields[Type]
  : ActionType extends Type
    ? { [field: string]: any }
    : unknown);

type Store = {
  getState(): RootState;
  dispatch<Type extends ActionType>(action: Action<Type>): unknown;
};

let store: Store | undefined;

/** Called when the store is created. This way, `core` doesn't have to import any store module. */
export const plugInStore = (createdStore: Store) => {
  store = createdStore;
};

const getStore = () => {
  if (!store) throw new Error('The store is used before it was created');
  return store;
};

/** The store, for code outside of React components. */
export const AppStore: Store = {
  getState: () => getStore().getState(),
  dispatch: (action) => getStore().dispatch(action),
};
