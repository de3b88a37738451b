import type { Mutations } from '../kit';
import { set } from '../kit/shapes';
import { state as initial, type AuthState } from './state';

export const mutations: Mutations<AuthState> = {
  AUTH_SET_EMAIL: set('email', 'email'),
  AUTH_SET_PASSWORD: set('password', 'password'),
  AUTH_SET_LOADING: set('loading', 'value'),
  AUTH_SET_IS_SUCCESS: set('isSuccess', 'value'),
  AUTH_SET_IS_WARNING: set('isWarning', 'value'),
  AUTH_SET_IS_FAIL: set('isFail', 'value'),
  AUTH_SET_MESSAGE: set('message', 'message'),
  AUTH_RESET_STATES: (state) => void Object.assign(state, initial),
};
