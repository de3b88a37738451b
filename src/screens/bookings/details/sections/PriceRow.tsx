import { get } from '@/i18n';
import { priceOf } from './priceOf';
import type { Section } from './props';
import { Row } from './Row';

/** The price that a customer asked for a translation. */
export const PriceRow: Section = ({ details }) => {
  const price = priceOf(details);
  return (
    price !== undefined && (
      <Row
        icon="cash-outline"
        title={price || get('PRICE_TEXT_TRANSLATION')}
        subTitle={get('COST_FOR_THIS_JOB')}
      />
    )
  );
};
