import type { Action } from '@/core/appStore';
import { defineSlice, payloadAction, plainAction, set, type Reducers } from '../kit/store';
import type { PasswordReset, SignInRequest } from './service';

const state = {
  email: '',
  password: '',
  loading: false,
  isSuccess: false,
  isWarning: false,
  isFail: false,
  message: '',
};

declare module '@/core/appStore' {
  interface RootState {
    auth: typeof state;
  }
  interface ActionFields {
    AUTH_ON_LOGIN: { payload: SignInRequest };
    /** The access token in a link from the admin app. */
    AUTH_LOGIN_FROM_ADMIN: { payload: string };
    AUTH_FORGOT_PASSWORD: { email: string };
    AUTH_RESET_PASSWORD: { payload: PasswordReset };
    AUTH_SET_EMAIL: { email: string };
    AUTH_SET_PASSWORD: { password: string };
    AUTH_SET_LOADING: { value: boolean };
    AUTH_SET_IS_SUCCESS: { value: boolean };
    AUTH_SET_IS_WARNING: { value: boolean };
    AUTH_SET_IS_FAIL: { value: boolean };
    AUTH_SET_MESSAGE: { message: string };
  }
}

const actions = {
  onInit: plainAction('AUTH_ON_INIT'),
  onLogin: payloadAction('AUTH_ON_LOGIN'),
  onLoginFromAdmin: payloadAction('AUTH_LOGIN_FROM_ADMIN'),
  onLogout: plainAction('AUTH_ON_LOGOUT'),
  setEmail: (email: string): Action<'AUTH_SET_EMAIL'> => ({ type: 'AUTH_SET_EMAIL', email }),
  setPassword: (password: string): Action<'AUTH_SET_PASSWORD'> => ({
    type: 'AUTH_SET_PASSWORD',
    password,
  }),
  setIsFail: (value: boolean): Action<'AUTH_SET_IS_FAIL'> => ({ type: 'AUTH_SET_IS_FAIL', value }),
  forgotPassword: (email: string): Action<'AUTH_FORGOT_PASSWORD'> => ({
    type: 'AUTH_FORGOT_PASSWORD',
    email,
  }),
  resetPassword: payloadAction('AUTH_RESET_PASSWORD'),
  reset: plainAction('AUTH_RESET_STATES'),
};

const reducers: Reducers<typeof state> = {
  AUTH_SET_EMAIL: set('email', 'email'),
  AUTH_SET_PASSWORD: set('password', 'password'),
  AUTH_SET_LOADING: set('loading', 'value'),
  AUTH_SET_IS_SUCCESS: set('isSuccess', 'value'),
  AUTH_SET_IS_WARNING: set('isWarning', 'value'),
  AUTH_SET_IS_FAIL: set('isFail', 'value'),
  AUTH_SET_MESSAGE: set('message', 'message'),
  AUTH_RESET_STATES: (auth) => void Object.assign(auth, state),
};

export const slice = defineSlice({
  name: 'auth',
  state,
  actions,
  reducers,
  keepOnSignOut: 'all',
});
