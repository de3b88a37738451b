import { StyleSheet, View } from 'react-native';
import {
  CardButtons,
  CardText,
  CardTitle,
  MessageCard,
  QuietButton,
  StrongButton,
  Text,
  useAnswer,
} from '@/components';
import { splitTextFoVoiceOver } from '@/core/appHelpers';
import { BookingStatus } from '@/core/constants';
import { Router } from '@/core/router';
import { languageById } from '@/core/sharedHelpers';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { useActions } from '@/store/kit/useStore';

type Props = { booking: Booking; changes: Changes };

/** Shows interpreters what a customer has changed in a booking, and asks whether they still want it. */
export function EditedBookingModal({ booking, changes }: Props) {
  const answer = useAnswer();
  const { acceptBooking, cancelBooking, rejectBooking } = useActions(bookings);
  const { id: bookingId } = booking;
  // Only offers can be accepted and declined.
  const isTaken = booking.status_id === BookingStatus.assigned;
  return (
    <MessageCard icon="alert-circle">
      <View>
        <CardText>{`${get('BOOKING_ID')}:`}</CardText>
        <CardTitle aria-label={splitTextFoVoiceOver(bookingId)}>{bookingId}</CardTitle>
      </View>
      <CardTitle>{get('HEY_BUDDY')}</CardTitle>
      <CardText>{get('THERE_ARE_CHANGES_STILL_WANT_IT', { bookingId })}</CardText>
      <CardTitle style={styles.heading}>{`${get('CHANGES')}:`}</CardTitle>
      {listChanges(changes).map(({ key, label, from, to }) => (
        <View key={key} style={styles.change}>
          {!!label && (
            <Text tag="h3" style={styles.label}>
              {label}
            </Text>
          )}
          <Value name={get('FROM')} text={from} />
          <Value name={get('TO')} text={to} />
        </View>
      ))}
      <CardButtons>
        <StrongButton
          title={get('DETAILS')}
          onPress={() =>
            answer(() => Router.open('bookingDetails', { booking, isPreviouslyAssign: true }))
          }
        />
        <StrongButton
          title={get('YES')}
          onPress={() => answer(() => void (isTaken || acceptBooking(booking)))}
        />
        <QuietButton
          title={get('NO')}
          onPress={() => answer(() => void (isTaken ? cancelBooking : rejectBooking)(booking))}
        />
      </CardButtons>
    </MessageCard>
  );
}

const Value = ({ name, text }: { name: string; text: string }) => (
  <Text style={styles.value}>
    <Text tag="h5" style={styles.name}>{`${name}: `}</Text>
    {text}
  </Text>
);

type Changes = Record<string, { from?: unknown; to?: unknown } | null>;

const NOTHING = '–';

/** What names a record of the agency's, or else all that it says. */
const recordText = (record: Record<string, unknown>) =>
  valueText(record.name ?? record.translator ?? record.address ?? Object.values(record));

/** Anything that a field of a booking may hold, in words. */
function valueText(value: unknown): string {
  if (value === null || value === undefined || value === '') return NOTHING;
  if (Array.isArray(value)) return value.length ? value.map(valueText).join(', ') : NOTHING;
  return typeof value === 'object' ? recordText(value as Record<string, unknown>) : String(value);
}

type Field = { label: string; show?: (value: any) => string };

const fields: Record<string, Field> = {
  from_language_id: { label: 'LANGUAGE', show: (id) => languageById(id).language },
  due: { label: 'DUE' },
  type: { label: 'TYPE', show: (type) => BookingRules.bookingType(String(type)) },
  gender: { label: 'GENDER' },
  duration: { label: 'DURATION', show: (minutes) => `${minutes} mins` },
  specific_translators: { label: 'SPECIFIC_INTERPRETER' },
  address: { label: 'ADDRESS' },
};

/** A customer's changes to a booking, each with what it was called, was, and is now. */
export const listChanges = (changes: Changes) =>
  Object.entries(changes).map(([key, change]) => {
    const field = Object.hasOwn(fields, key) ? fields[key] : undefined;
    const text = (value: unknown) =>
      field?.show && value !== null && typeof value !== 'object' && value !== undefined
        ? field.show(value)
        : valueText(value);
    return {
      key,
      label: field ? get(field.label) : '',
      from: text(change?.from),
      to: text(change?.to),
    };
  });

const styles = StyleSheet.create({
  heading: { alignSelf: 'stretch', textAlign: 'left' },
  change: {
    alignSelf: 'stretch',
    padding: 12,
    gap: 4,
    borderRadius: 8,
    backgroundColor: theme.colors.lightGrey,
  },
  label: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
  value: { color: theme.colors.dusky },
  name: { color: theme.textColor.dark },
});
