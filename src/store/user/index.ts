import { defineModule } from '../kit';
import { accountWorkers } from './accounts';
import { slice } from './slice';
import { inboxWorkers } from './inbox';
import { payWorkers } from './papers';
import { profileWorkers } from './profile';
import { registrationWorkers } from './registration';
import { interpretingWorkers } from './interpreting';

const sagas = [
  ...profileWorkers,
  ...accountWorkers,
  ...inboxWorkers,
  ...interpretingWorkers,
  ...payWorkers,
  ...registrationWorkers,
];

export const user = defineModule({ ...slice, sagas });
