import type { Mutations } from '../kit';
import { state as initial, type AuthState } from './state';

export const mutations: Mutations<AuthState> = {
  AUTH_SET_EMAIL: (state, { email }) => void (state.email = email),
  AUTH_SET_PASSWORD: (state, { password }) => void (state.password = password),
  AUTH_SET_LOADING: (state, { value }) => void (state.loading = value),
  AUTH_SET_IS_SUCCESS: (state, { value }) => void (state.isSuccess = value),
  AUTH_SET_IS_WARNING: (state, { value }) => void (state.isWarning = value),
  AUTH_SET_IS_FAIL: (state, { value }) => void (state.isFail = value),
  AUTH_SET_MESSAGE: (state, { message }) => void (state.message = message),
  AUTH_RESET_STATES: (state) => void Object.assign(state, initial),
};
