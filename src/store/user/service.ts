import { profiles } from '../session/profiles';
import { availabilityRequests } from './availability';
import { blockingRequests } from './blocking';
import { certificateRequests } from './certificates';
import { checkinRequests } from './checkins';
import { colleagueRequests } from './colleagues';
import { documentRequests } from './documents';
import { employmentRequests } from './employment';
import { inboxRequests } from './inbox';
import { issueRequests } from './issues';
import { jobApplicationRequests } from './jobApplication';
import { preferenceRequests } from './notificationSettings';
import { payrollRequests } from './payroll';
import { pictureRequests } from './picture';
import { profileRequests } from './profile';
import { referenceListRequests } from './referenceLists';
import { registrationRequests } from './registration';
import { statisticsRequests } from './statistics';

export const UserService = {
  ...profiles,
  ...profileRequests,
  ...pictureRequests,
  ...preferenceRequests,
  ...blockingRequests,
  ...availabilityRequests,
  ...employmentRequests,
  ...statisticsRequests,
  ...checkinRequests,
  ...colleagueRequests,
  ...inboxRequests,
  ...issueRequests,
  ...documentRequests,
  ...certificateRequests,
  ...payrollRequests,
  ...registrationRequests,
  ...referenceListRequests,
  ...jobApplicationRequests,
};
