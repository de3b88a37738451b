import { acceptanceSagas } from './acceptOffer';
import { cachedListSagas } from './cachedLists';
import { changeSagas } from './changes';
import { decisionSagas } from './decisions';
import { detailsSagas } from './details';
import { expenseSagas } from './expenses';
import { invoiceSagas } from './invoices';
import { journeySagas } from './journeys';
import { listSagas } from './lists';
import { messageInsteadSagas } from './messageInstead';
import { messageSagas } from './messages';
import { orderSagas } from './orders';
import { reservationSagas } from './reserveOffer';
import { sessionTimeSagas } from './sessionTimes';
import { textTranslationSagas } from './textTranslations';

export const sagas = [
  ...cachedListSagas,
  ...listSagas,
  ...detailsSagas,
  ...orderSagas,
  ...changeSagas,
  ...acceptanceSagas,
  ...reservationSagas,
  ...decisionSagas,
  ...textTranslationSagas,
  ...messageSagas,
  ...messageInsteadSagas,
  ...sessionTimeSagas,
  ...journeySagas,
  ...invoiceSagas,
  ...expenseSagas,
];
