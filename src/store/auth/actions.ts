import { ActionTypes } from '@/core/actionTypes';
import type { PasswordReset, SignInRequest } from './services';

export const actions = {
  onInit: () => ({ type: ActionTypes.AUTH_ON_INIT }),
  onLogin: (payload: SignInRequest) => ({ type: ActionTypes.AUTH_ON_LOGIN, payload }),
  onLoginFromAdmin: (payload: string) => ({ type: ActionTypes.AUTH_LOGIN_FROM_ADMIN, payload }),
  onLogout: () => ({ type: ActionTypes.AUTH_ON_LOGOUT }),
  setEmail: (email: string) => ({ type: ActionTypes.AUTH_SET_EMAIL, email }),
  setPassword: (password: string) => ({ type: ActionTypes.AUTH_SET_PASSWORD, password }),
  setIsFail: (value: boolean) => ({ type: ActionTypes.AUTH_SET_IS_FAIL, value }),
  forgotPassword: (email: string) => ({ type: ActionTypes.AUTH_FORGOT_PASSWORD, email }),
  resetPassword: (payload: PasswordReset) => ({ type: ActionTypes.AUTH_RESET_PASSWORD, payload }),
  reset: () => ({ type: ActionTypes.AUTH_RESET_STATES }),
};
