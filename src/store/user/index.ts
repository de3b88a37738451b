import { defineModule } from '../kit';
import { accountSagas } from './accounts';
import { availabilitySagas } from './availability';
import { blockingSagas } from './blocking';
import { chatSagas } from './chatSession';
import { checkinSagas } from './checkins';
import { colleagueSagas } from './colleagues';
import { customerTypeSagas } from './customerTypes';
import { employmentSagas } from './employment';
import { inboxSagas } from './inbox';
import { issueSagas } from './issues';
import { jobApplicationSagas } from './jobApplication';
import { settingsSagas } from './notificationSettings';
import { payrollSagas } from './payroll';
import { pictureSagas } from './picture';
import { profileSagas } from './profile';
import { referenceListSagas } from './referenceLists';
import { slice } from './slice';
import { statisticsSagas } from './statistics';

export const user = defineModule({
  ...slice,
  sagas: [
    ...profileSagas,
    ...settingsSagas,
    ...pictureSagas,
    ...blockingSagas,
    ...accountSagas,
    ...colleagueSagas,
    ...issueSagas,
    ...inboxSagas,
    ...chatSagas,
    ...statisticsSagas,
    ...employmentSagas,
    ...availabilitySagas,
    ...checkinSagas,
    ...payrollSagas,
    ...customerTypeSagas,
    ...referenceListSagas,
    ...jobApplicationSagas,
  ],
});
