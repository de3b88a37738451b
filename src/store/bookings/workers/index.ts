import { cachedListSagas } from './cachedLists';
import { sagas as caching } from './caching';
import { decisionSagas } from './decisions';
import { listSagas } from './lists';
import { singleSagas } from './single';

export const sagas = [
  ...caching,
  ...listSagas,
  ...cachedListSagas,
  ...singleSagas,
  ...decisionSagas,
];
