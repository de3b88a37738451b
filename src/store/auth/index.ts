import { defineModule, surviveSignOut } from '../kit';
import { forgotPassword, resetPassword } from './passwords';
import { restoreSession } from './restoreSession';
import { signIn, signInFromAdmin } from './signIn';
import { signOut } from './signOut';
import { slice } from './slice';

export const auth = defineModule({
  ...slice,
  sagas: surviveSignOut({
    AUTH_ON_INIT: restoreSession,
    AUTH_ON_LOGIN: signIn,
    AUTH_LOGIN_FROM_ADMIN: signInFromAdmin,
    AUTH_ON_LOGOUT: signOut,
    AUTH_FORGOT_PASSWORD: forgotPassword,
    AUTH_RESET_PASSWORD: resetPassword,
  }),
});
