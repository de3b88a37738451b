import { defineModule } from '../kit';
import { accountSagas } from './accounts';
import { colleagueSagas } from './colleagues';
import { inboxSagas } from './inbox';
import { interpretingSagas } from './interpreting';
import { paySagas } from './papers';
import { profileSagas } from './profile';
import { registrationSagas } from './registration';
import { slice } from './slice';

const sagas = [
  ...profileSagas,
  ...accountSagas,
  ...colleagueSagas,
  ...inboxSagas,
  ...interpretingSagas,
  ...paySagas,
  ...registrationSagas,
];

export const user = defineModule({ ...slice, sagas });
