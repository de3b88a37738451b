import { profiles } from '../session/profiles';
import { colleagues } from './colleagues';
import { inbox, issues } from './inbox';
import { checkins, interpreting } from './interpreting';
import { certificates, documents, payroll } from './papers';
import { picture, profile } from './profile';
import { jobApplication, referenceLists, registration } from './registration';

/** All requests about the signed-in user, and those to register or to apply for a job. */
export const UserService = {
  ...profiles,
  ...profile,
  ...picture,
  ...interpreting,
  ...checkins,
  ...colleagues,
  ...inbox,
  ...issues,
  ...documents,
  ...certificates,
  ...payroll,
  ...registration,
  ...referenceLists,
  ...jobApplication,
};
