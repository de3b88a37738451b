import { complete } from '../kit/complete';
import type { User } from '../user/records';

/** The profile in an answer. One that names nobody would sign in nobody, or wipe out whom the app knows. */
export const profileIn = <Profile extends { user: User }>(body: { data?: Profile }): Profile => {
  const profile = complete(body, 'data').data!;
  complete(profile.user, 'id');
  return profile;
};
