import { acceptanceSagas } from './acceptOffer';
import { changeSagas } from './changes';
import { decisionSagas } from './decisions';
import { detailsSagas } from './details';
import { expenseSagas } from './expenses';
import { listSagas } from './lists';
import { messageInsteadSagas } from './messageInstead';
import { messageSagas } from './messages';
import { orderSagas } from './orders';
import { reportSagas } from './reports';
import { reservationSagas } from './reserveOffer';
import { textTranslationSagas } from './textTranslations';

export const sagas = [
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
  ...reportSagas,
  ...expenseSagas,
];
