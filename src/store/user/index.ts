import { defineModule, type watchers } from '../kit';
import { accountWorkers } from './accounts';
import { slice } from './slice';
import { inboxWorkers } from './inbox';
import { payWorkers } from './papers';
import { profileWorkers } from './profile';
import { registrationWorkers } from './registration';
import { interpretingWorkers } from './interpreting';

// Its type is named, because what the workers read of the store's state depends on this module.
const sagas: ReturnType<typeof watchers> = [
  ...profileWorkers,
  ...accountWorkers,
  ...inboxWorkers,
  ...interpretingWorkers,
  ...payWorkers,
  ...registrationWorkers,
];

export const user = defineModule({ ...slice, sagas });
