import type { watchers } from '../../kit';
import { accountSagas } from './accounts';
import { chatSagas } from './chat';
import { checkinSagas } from './checkins';
import { figureSagas } from './figures';
import { inboxSagas } from './inbox';
import { issueSagas } from './issues';
import { jobApplicationSagas } from './jobApplication';
import { payrollSagas } from './payroll';
import { pictureSagas } from './picture';
import { profileSagas } from './profile';
import { referenceListSagas } from './referenceLists';
import { settingsSagas } from './settings';
import { tenantSagas } from './tenant';

// Its type is named, because what the workers read of the store's state depends on this module.
export const sagas: ReturnType<typeof watchers> = [
  ...profileSagas,
  ...settingsSagas,
  ...tenantSagas,
  ...accountSagas,
  ...issueSagas,
  ...inboxSagas,
  ...chatSagas,
  ...pictureSagas,
  ...payrollSagas,
  ...checkinSagas,
  ...figureSagas,
  ...referenceListSagas,
  ...jobApplicationSagas,
];
