import { profiles } from '../../session/profiles';
import { certificates } from './certificates';
import { checkins } from './checkins';
import { documents } from './documents';
import { inbox } from './inbox';
import { issues } from './issues';
import { jobApplication } from './jobApplication';
import { payroll } from './payroll';
import { people } from './people';
import { picture } from './picture';
import { profile } from './profile';
import { referenceLists } from './referenceLists';
import { registration } from './registration';

/** Every request about the signed-in user and what surrounds them. */
export const UserService = {
  ...profiles,
  ...profile,
  ...people,
  ...referenceLists,
  ...documents,
  ...picture,
  ...certificates,
  ...inbox,
  ...issues,
  ...payroll,
  ...checkins,
  ...registration,
  ...jobApplication,
};
