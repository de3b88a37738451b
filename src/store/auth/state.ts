/** What the sign-in screens watch. The session itself lives on the device. */
export const state = {
  email: '',
  password: '',
  /** A sign-in or a password request runs. */
  loading: false,
  isSuccess: false,
  isWarning: false,
  /** The last sign-in failed. */
  isFail: false,
  message: '',
};

export type AuthState = typeof state;
