import { PressArea, Text } from '@/components';
import { Config } from '@/core/config';
import { dayjs } from '@/core/dates';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { isOffer } from '../../card/texts';
import type { Section } from './props';
import { Row, rowStyles } from './Row';

/** "2026-03-05 14:00:00", the agency's own time; nothing once others are offered the booking too. */
function exclusiveEnd({ is_exclusive, exclusive_until }: Booking): string {
  if (!is_exclusive || !exclusive_until) return '';
  const end = dayjs.tz(exclusive_until, 'YYYY-MM-DD HH:mm:ss', 'Europe/Stockholm');
  return end.isAfter(dayjs()) ? end.format('YYYY-MM-DD HH:mm:ss') : '';
}

/** For how long an offer is one's own, and what the job pays or costs. */
export const MoneyRows: Section = ({ details, actions }) => {
  const { booking, isCustomer, isTranslator, isEmployed } = details;
  const { salarySettings, costingOrEarning, isAwaited } = details;
  const isAmountShown =
    Config.SHOW_COST_OR_EARNING === 'true' && (costingOrEarning > 0 || isAwaited);
  const priceList = isTranslator && !isEmployed && (salarySettings || isAwaited) && (
    <PriceList onPress={salarySettings ? actions.handlePriceLink : undefined} />
  );
  return (
    <>
      {isTranslator && isOffer(booking) && (
        <Row icon="timer-outline" title={exclusiveEnd(booking)} subTitle={get('EXCLUSIVE_UNTIL')} />
      )}
      {isAmountShown ? (
        <Row
          icon="cash-outline"
          title={`${costingOrEarning || '…'} kr`}
          subTitle={get(isCustomer ? 'COST_FOR_THIS_JOB' : 'EARNING_FOR_THIS_JOB')}
          beside={priceList}
        />
      ) : (
        priceList && <Row icon="cash-outline">{priceList}</Row>
      )}
    </>
  );
};

/** By what the pay is worked out; it leads there once its address is known. */
const PriceList = ({ onPress }: { onPress?: () => void }) => (
  <PressArea disabled={!onPress} hitSlop={14} onPress={onPress}>
    <Text style={[rowStyles.title, rowStyles.link]}>{get('PRICE_LIST2')}</Text>
  </PressArea>
);
