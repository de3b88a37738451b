import { useState } from 'react';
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
import { Router } from '@/core/router';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { acceptSlot } from '@/screens/interpreter/offers/acceptOffer';
import { SlotSheet } from '@/screens/interpreter/offers/SlotSheet';
import { bookings } from '@/store/bookings';
import { offerTexts } from '@/store/bookings/bookingTexts';
import { listChanges } from '@/store/bookings/changeTexts';
import type { Changes } from '@/store/bookings/differences';
import type { Acceptance } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import { offeredSlots } from '@/store/bookings/slots';
import { isReadingBookings } from '@/store/kit';
import { useActions } from '@/store/kit/useStore';

type Props = {
  booking: Booking;
  changes: Changes;
  /** The other jobs that the interpreter has agreed to give up if they get this booking. */
  agreedTo?: Pick<Acceptance, 'withdraw_other_bookings' | 'conflicts'>;
};

/**
 * Shows interpreters what a customer has changed in an offer, and asks whether they still want it.
 */
export function EditedBookingModal({ booking, changes, agreedTo }: Props) {
  const dismiss = useDismiss();
  const { acceptBooking, rejectBooking } = useActions(bookings);
  const [isChoosingTime, setChoosingTime] = useState(false);
  const { id: bookingId, time_slot }: Acceptance = booking;
  const needsTime = !time_slot && offeredSlots(booking).length > 0;
  const accept = () => dismiss(() => acceptBooking({ ...booking, ...agreedTo }));
  // Outside of the booking screens, open the details in a modal: an unsent form below it stays
  // open.
  const openDetails = () =>
    Router.open(isReadingBookings() ? 'bookingDetails' : 'bookingDetailsModal', { booking });
  return (
    <MessageCard icon="alert-circle">
      <View>
        <CardText>{`${get('BOOKING_ID')}:`}</CardText>
        <CardTitle aria-label={splitTextFoVoiceOver(bookingId)}>{bookingId}</CardTitle>
        {/*
         * Show the whole offer: `changes` only contains the last change, and the interpreter may
         * have missed others.
         */}
        {offerTexts(booking).map((text) => (
          <CardText key={text}>{text}</CardText>
        ))}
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
          <ChangedValue name={get('FROM')} text={from} />
          <ChangedValue name={get('TO')} text={to} />
        </View>
      ))}
      <CardButtons>
        <StrongButton title={get('DETAILS')} onPress={() => dismiss(openDetails)} />
        <StrongButton
          title={get('YES')}
          onPress={() => (needsTime ? setChoosingTime(true) : accept())}
        />
        <QuietButton title={get('NO')} onPress={() => dismiss(() => rejectBooking(booking))} />
      </CardButtons>
      <SlotSheet
        isSelectable
        isOpen={isChoosingTime}
        booking={booking}
        onClose={() => setChoosingTime(false)}
        onAccept={(slot, offer) => acceptSlot(slot, offer, accept, dismiss)}
      />
    </MessageCard>
  );
}

const ChangedValue = ({ name, text }: { name: string; text: string }) => (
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
