import { cachedListSagas } from './cachedLists';
import { sagas as caching } from './caching';
import { conveyingSagas } from './conveying';
import { conveyingInsteadSagas } from './conveyingInstead';
import { decisionSagas } from './decisions';
import { listSagas } from './lists';
import { orderSagas } from './orders';
import { orderChangeSagas } from './ordersChanges';
import { orderCheckSagas } from './ordersChecks';
import { combinedSagas } from './reportingCombined';
import { costingSagas } from './reportingCosting';
import { expenseSagas } from './reportingExpenses';
import { sessionSagas } from './reportingSession';
import { travelSagas } from './reportingTravel';
import { singleSagas } from './single';
import { textTranslationSagas } from './textTranslations';

export const sagas = [
  ...caching,
  ...listSagas,
  ...cachedListSagas,
  ...singleSagas,
  ...orderCheckSagas,
  ...orderSagas,
  ...orderChangeSagas,
  ...decisionSagas,
  ...textTranslationSagas,
  ...conveyingSagas,
  ...conveyingInsteadSagas,
  ...sessionSagas,
  ...travelSagas,
  ...combinedSagas,
  ...costingSagas,
  ...expenseSagas,
];
