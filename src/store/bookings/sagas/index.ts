import { acceptanceSagas } from './acceptOffer';
import { cachedListSagas } from './cachedLists';
import { cancelAndConveySagas } from './cancelAndConvey';
import { cancellationSagas } from './cancelBooking';
import { conveyingSagas } from './conveyMessage';
import { priceSagas } from './decidePrice';
import { detailsSagas } from './details';
import { sessionEndSagas } from './endSession';
import { estimateSagas } from './estimatePrice';
import { expenseSagas } from './expenses';
import { invoiceSagas } from './invoices';
import { listSagas } from './lists';
import { orderSagas } from './orders';
import { rejectionSagas } from './rejectOffer';
import { absenceSagas } from './reportAbsence';
import { reservationSagas } from './reserveOffer';
import { sessionTimeSagas } from './sessionTimes';
import { translationSagas } from './submitTranslation';
import { travelReportSagas } from './travelReports';
import { updateSagas } from './updateBooking';
import { validationSagas } from './validateOrder';

export const sagas = [
  ...cachedListSagas,
  ...listSagas,
  ...detailsSagas,
  ...validationSagas,
  ...orderSagas,
  ...updateSagas,
  ...acceptanceSagas,
  ...reservationSagas,
  ...rejectionSagas,
  ...cancellationSagas,
  ...estimateSagas,
  ...priceSagas,
  ...translationSagas,
  ...conveyingSagas,
  ...cancelAndConveySagas,
  ...sessionEndSagas,
  ...sessionTimeSagas,
  ...absenceSagas,
  ...travelReportSagas,
  ...invoiceSagas,
  ...expenseSagas,
];
