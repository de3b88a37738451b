/**
 * The text for a sign-in that failed: with the back-end's answer, with nothing when none came, or
 * with an error of the device, which could not keep the session.
 */
export const signInFailure = (failure?: { status?: number }) => {
  if (!failure) return 'NETWORK_ERROR';
  return failure.status && failure.status < 500 ? 'INVALID_CREDENTIALS' : 'SOMETHING_WENT_WRONG';
};
