/*
 * Turns the state of a booking into notice cards. `Notices` puts the general ones from `noticesOf`
 * first, then those that `noticesOfOffer` adds for pending bookings; if both lists are empty,
 * nothing appears.
 */
import { View } from 'react-native';
import { BookingStatus } from '@/core/constants';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { isPending } from '@/store/bookings/rules';
import { Notice, type NoticeProps } from '../../card/Notice';
import { noticesOf } from '../../card/notices';
import { cardStyles } from '../../card/parts';
import type { Details } from '../details';
import type { Section } from './parts';

/** For interpreters who open an offer that another interpreter has accepted. */
export const TakenNotice = () => (
  <View style={cardStyles.card}>
    <Notice isBold text={get('BOOKING_TAKEN')} color={theme.colors.dark} />
  </View>
);

function noticesOfOffer({ booking, isTranslator, checkIfPreviouslyAssign }: Details) {
  if (!isPending(booking)) return [];
  const isProbablyCancelled =
    booking.probable_cancel_status === BookingStatus.lateCancelledCustomerTranslator;
  const notices: NoticeProps[] = [];
  if (isTranslator && isProbablyCancelled)
    notices.push({ text: get('PROBABLE_CANCEL_STATUS_MESSAGE') });
  // Unlike the notice above, this one doesn't test the role here.
  if (checkIfPreviouslyAssign) notices.push({ text: get('RE_ACCEPT_WITHDRAWN_BOOKING_MESSAGE') });
  return notices;
}

/**
 * The text is also the React key, so two notices of one booking must not share a text.
 */
export const Notices: Section = ({ details }) =>
  [...noticesOf(details.booking), ...noticesOfOffer(details)].map((notice) => (
    <View key={notice.text} style={cardStyles.card}>
      <Notice {...notice} isBold color={theme.colors.dark} background={theme.colors.blue} />
    </View>
  ));
