import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, useWindowDimensions } from 'react-native';
import { MAX_CONTENT_WIDTH, Text } from '@/components';
import { BookingType } from '@/core/constants';
import { endOf } from '@/core/dates';
import { preventLineBreaks } from '@/core/lineBreaks';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { isPending } from '@/store/bookings/rules';
import { languageText, durationOf, dueMoment, translationTexts } from '../../card/cardTexts';
import type { Details } from '../details';
import type { Section } from './parts';

/**
 * The date and times, such as "05 Mar 2026, 14:00 - 15:30". Messages and translations only have a
 * deadline.
 */
function timeText(booking: Booking): string {
  const start = dueMoment(booking);
  if (!start) return '';
  const duration = booking.type === BookingType.convey ? 0 : durationOf(booking);
  const startAndEnd = duration ? [start, endOf(booking)] : [start];
  const times = startAndEnd.map((moment) => moment.format('HH:mm')).join(' - ');
  // If the text doesn't fit into one line, it wraps between the date and the times.
  return [start.format('DD MMM YYYY'), times].map(preventLineBreaks).join(', ');
}

/** The language and the status, such as "Arabic · Assigned". */
function languageAndStatus({ booking, showStatus }: Details): string {
  const texts = translationTexts(booking);
  const language = texts ? `${texts.from} – ${texts.to}` : languageText(booking);
  return [language, showStatus].filter(Boolean).join(' · ');
}

export const Header: Section = ({ details }) => {
  const { booking, isEmergency, isCustomer, isTranslator } = details;
  const { id } = booking;
  // On a wide screen, extend the background beyond the content to both edges.
  const margin = Math.max(0, (useWindowDimensions().width - MAX_CONTENT_WIDTH) / 2);
  const isWaiting = isEmergency && isPending(booking);
  return (
    <LinearGradient
      colors={theme.backgroundLinearTwoColors}
      start={{ x: 0, y: 0 }}
      end={{ x: 1, y: 1 }}
      style={[styles.header, { marginHorizontal: -margin, paddingHorizontal: 20 + margin }]}
    >
      {/* Only for immediate bookings: others show this title in the bar at the top. */}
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

const styles = StyleSheet.create({
  header: { paddingVertical: 16, gap: 4 },
  text: { color: theme.colors.white },
  bold: { fontFamily: theme.fonts.bold },
  centred: { textAlign: 'center' },
});
