import { defineModule, type Watcher } from '../kit';
import { accountWorkers } from './accounts';
import { slice } from './slice';
import { inboxWorkers } from './inbox';
import { payWorkers } from './papers';
import { profileWorkers } from './profile';
import { registrationWorkers } from './registration';
import { interpretingWorkers } from './interpreting';

// The explicit type prevents a circular one: the workers read `RootState`, which contains this
// module.
const sagas: Watcher[] = [
  ...profileWorkers,
  ...accountWorkers,
  ...inboxWorkers,
  ...interpretingWorkers,
  ...payWorkers,
  ...registrationWorkers,
];

export const user = defineModule({ ...slice, sagas });
