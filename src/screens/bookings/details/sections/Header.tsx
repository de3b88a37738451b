import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { MAX_CONTENT_WIDTH, Text } from '@/components';
import { BookingStatus, BookingType } from '@/core/constants';
import { preventLineBreaks } from '@/core/lineBreaks';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { isPending } from '@/store/bookings/rules';
import { Notice } from '../../card/Notice';
import { noticesOf } from '../../card/notices';
import { cardStyles } from '../../card/parts';
import { languageText, durationOf, dueMoment, translationTexts } from '../../card/bookingTexts';
import type { Details } from '../details';
import type { Section } from './parts';

/**
 * When the booking takes place: "05 Mar 2026, 14:00 - 15:30". Messages and translations only have a
 * deadline.
 */
function timeText(booking: Booking): string {
  const moment = dueMoment(booking);
  if (!moment) return '';
  const length = booking.type === BookingType.convey ? 0 : durationOf(booking);
  const ends = length ? [moment, moment.add(length, 'minutes')] : [moment];
  const times = ends.map((end) => end.format('HH:mm')).join(' - ');
  // If the text doesn't fit into one line, it wraps between the date and the times.
  return [moment.format('DD MMM YYYY'), times].map(preventLineBreaks).join(', ');
}

/** The language and the status: "Arabic · Assigned". Translations have two languages. */
function languageAndStatus({ booking, showStatus }: Details): string {
  const texts = translationTexts(booking);
  const language = texts ? `${texts.from} – ${texts.to}` : languageText(booking);
  return [language, showStatus].filter(Boolean).join(' · ');
}

/**
 * Time, id, language and status. An immediate booking shows what happens next until it is accepted.
 */
export const Header: Section = ({ details }) => {
  const { booking, isEmergency, isCustomer, isTranslator } = details;
  const { id } = booking;
  // Extends the background to both edges of a wide screen, on which the content is narrower.
  const margin = Math.max(0, (useWindowDimensions().width - MAX_CONTENT_WIDTH) / 2);
  const isWaiting = isEmergency && isPending(booking);
  return (
    <LinearGradient
      colors={theme.backgroundLinearTwoColors}
      start={{ x: 0, y: 0 }}
      end={{ x: 1, y: 1 }}
      style={[styles.header, { marginHorizontal: -margin, paddingHorizontal: 20 + margin }]}
    >
      {/*
       * Only immediate bookings need this title: for them, the bar at the top of the screen shows
       * another one.
       */}
      {isEmergency && (
        <Text role="heading" style={[styles.text, styles.bold]}>
          {get('BOOKING_DETAIL')}
        </Text>
      )}
      {isWaiting && isTranslator && (
        <Text style={styles.text}>{get('CUSTOMER_WILL_CALL_WITHIN_MINS')}</Text>
      )}
      <Text
        accessibilityLabel={`${get('BOOKING_ID')} ${splitTextFoVoiceOver(id)}`}
        style={styles.text}
      >
        {`${get('BOOKING_ID')}: `}
        <Text fontSize={40} style={[styles.text, styles.bold]}>
          {id}
        </Text>
      </Text>
      {!isWaiting && (
        <Text tag="h2" style={[styles.text, styles.bold]}>
          {timeText(booking)}
        </Text>
      )}
      <Text tag="h3" style={styles.text}>
        {languageAndStatus(details)}
      </Text>
      {isWaiting && isCustomer && (
        <Text style={[styles.text, styles.centred]}>
          {get('EMERGENCY_BOOKING_DETAIL_NOTIFICATION_PLACEHOLDER')}
        </Text>
      )}
    </LinearGradient>
  );
};

/** Says that another interpreter has already accepted the offer. */
export const TakenNote = () => (
  <View style={cardStyles.card}>
    <Notice isBold text={get('BOOKING_TAKEN')} color={theme.colors.dark} />
  </View>
);

/** Notices that only matter until an interpreter has accepted the booking. */
function noticesOfOffer({ booking, isTranslator, checkIfPreviouslyAssign }: Details) {
  if (!isPending(booking)) return [];
  const isProbablyCancelled =
    booking.probable_cancel_status === BookingStatus.lateCancelledCustomerTranslator;
  return [
    isTranslator && isProbablyCancelled && 'PROBABLE_CANCEL_STATUS_MESSAGE',
    checkIfPreviouslyAssign && 'RE_ACCEPT_WITHDRAWN_BOOKING_MESSAGE',
  ]
    .filter((key) => key !== false)
    .map((key) => ({ text: get(key) }));
}

/** The booking's notices, one card each. */
export const Notices: Section = ({ details }) =>
  [...noticesOf(details.booking), ...noticesOfOffer(details)].map((notice) => (
    <View key={notice.text} style={cardStyles.card}>
      <Notice {...notice} isBold color={theme.colors.dark} background={theme.colors.blue} />
    </View>
  ));

const styles = StyleSheet.create({
  header: { paddingVertical: 16, gap: 4 },
  text: { color: theme.colors.white },
  bold: { fontFamily: theme.fonts.bold },
  centred: { textAlign: 'center' },
});
