import { StyleSheet, View } from 'react-native';
import {
  CardButtons,
  CardText,
  CardTitle,
  MessageCard,
  QuietButton,
  StrongButton,
  Text,
  useDismiss,
} from '@/components';
import { splitTextFoVoiceOver } from '@/core/appHelpers';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import { listChanges, type Changes } from '@/store/bookings/differences';
import type { Booking } from '@/store/bookings/records';
import { isReadingBookings } from '@/store/kit';
import { useActions } from '@/store/kit/useStore';

type Props = { booking: Booking; changes: Changes };

/** Shows interpreters what a customer has changed in an offer, and asks whether they still want it. */
export function EditedBookingModal({ booking, changes }: Props) {
  const dismiss = useDismiss();
  const { acceptBooking, rejectBooking } = useActions(bookings);
  const { id: bookingId } = booking;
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
            dismiss(() => {
              // Elsewhere, the normal details would close the form that the user is filling in.
              const scene = isReadingBookings() ? 'bookingDetails' : 'bookingDetailsModal';
              Router.open(scene, { booking, isPreviouslyAssign: true });
            })
          }
        />
        <StrongButton title={get('YES')} onPress={() => dismiss(() => acceptBooking(booking))} />
        <QuietButton title={get('NO')} onPress={() => dismiss(() => rejectBooking(booking))} />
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
