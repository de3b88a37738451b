/*
 * Shows one card for each thing that is special about a booking. Notices that hold for the booking
 * in general come first, then those that apply only while it is pending. The text of a notice is
 * also its React key, so two notices in the list need different texts.
 */
import { View } from 'react-native';
import { BookingStatus } from '@/core/constants';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { cardStyles } from '../../card/cardStyles';
import { Note } from '../../card/Note';
import { noticesOf } from '../../card/notes';
import { isPending } from '../../card/texts';
import type { Details } from '../details';
import type { Section } from './props';

/** What matters only as long as nobody has the booking. */
function noticesOfOffer({ booking, isTranslator, checkIfPreviouslyAssign }: Details) {
  if (!isPending(booking)) return [];
  const isDoubtful =
    booking.probable_cancel_status === BookingStatus.lateCancelledCustomerTranslator;
  // A condition that is `false` leaves `false` in the list instead of a key. The filter takes it
  // out, so that `get` isn't asked to look it up.
  return [
    isTranslator && isDoubtful && 'PROBABLE_CANCEL_STATUS_MESSAGE',
    checkIfPreviouslyAssign && 'RE_ACCEPT_WITHDRAWN_BOOKING_MESSAGE',
  ]
    .filter((key) => key !== false)
    .map((key) => ({ text: get(key) }));
}

/** What is special about the booking: one card each. */
export const Notices: Section = ({ details }) =>
  [...noticesOf(details.booking), ...noticesOfOffer(details)].map((notice) => (
    <View key={notice.text} style={cardStyles.card}>
      <Note {...notice} isBold color={theme.colors.dark} background={theme.colors.blue} />
    </View>
  ));
