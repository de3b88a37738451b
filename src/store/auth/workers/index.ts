/*
 * Ties each sign-in, sign-out and password action to the worker that handles it, and exports what
 * `lasting` makes of that map.
 */
import { lasting } from '../../kit/endings';
import { forgotPassword, resetPassword } from './passwords';
import { restore } from './restore';
import { signIn } from './signIn';
import { signInFromAdmin } from './signInFromAdmin';
import { signOut } from './signOut';

export const sagas = lasting({
  AUTH_ON_INIT: restore,
  AUTH_ON_LOGIN: signIn,
  AUTH_LOGIN_FROM_ADMIN: signInFromAdmin,
  AUTH_ON_LOGOUT: signOut,
  AUTH_FORGOT_PASSWORD: forgotPassword,
  AUTH_RESET_PASSWORD: resetPassword,
});
