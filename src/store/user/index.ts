import { defineModule } from '../kit';
import { accountSagas } from './accounts';
import { slice } from './slice';
import { inboxSagas } from './inbox';
import { paySagas } from './papers';
import { profileSagas } from './profile';
import { registrationSagas } from './registration';
import { interpretingSagas } from './interpreting';

const sagas = [
  ...profileSagas,
  ...accountSagas,
  ...inboxSagas,
  ...interpretingSagas,
  ...paySagas,
  ...registrationSagas,
];

export const user = defineModule({ ...slice, sagas });
