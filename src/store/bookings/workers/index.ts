/*
 * Joins the sagas of eight sibling modules into one flat array, in which the sagas of each module
 * keep their own order.
 */
import { changeSagas } from './changes';
import { decisionSagas } from './decisions';
import { listSagas } from './lists';
import { messageSagas } from './messages';
import { orderSagas } from './orders';
import { reportSagas } from './reports';
import { singleSagas } from './single';
import { textTranslationSagas } from './textTranslations';

export const sagas = [
  ...listSagas,
  ...singleSagas,
  ...orderSagas,
  ...changeSagas,
  ...decisionSagas,
  ...textTranslationSagas,
  ...messageSagas,
  ...reportSagas,
];
