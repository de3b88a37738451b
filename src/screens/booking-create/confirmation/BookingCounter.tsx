import { StyleSheet, View } from 'react-native';
import {
  Counter,
  FormBody,
  LightBoxModal,
  QuietButton,
  SceneFrame,
  Spinner,
  StrongButton,
  Text,
} from '@/components';
import { logAction } from '@/core/logAction';
import { AppStore } from '@/core/appStore';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { handleAccesability } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { confirmCancellation } from '@/screens/bookings/cardActions';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { shownLanguage } from '@/store/languages/service';
import { useInterpreterSearch, type Outcome } from './useInterpreterSearch';

const toBookings = () => {
  Router.close('bookingCounter');
  Router.open('customerMyBooking');
};
const toDetails = (booking: Booking) => {
  Router.close('bookingCounter');
  Router.open('bookingDetails', { booking });
};

const endTexts = { expired: 'BOOKING_EXPIRED', cancelled: 'BOOKING_CANCELLED' };

function showOutcome(outcome: Outcome, booking: Booking) {
  // The realtime event starts the same action: if both report the end, only one message opens.
  if (outcome === 'expired')
    return void AppStore.dispatch({ type: 'SOCKETIO_BOOKINGS_EXPIRED', payload: booking });
  // If the customer is cancelling the booking, the saga says when it is cancelled.
  if (outcome === 'cancelled' && AppStore.getState().bookings.loading) return;
  if (outcome === 'accepted')
    showAlert(get('BOOKING_ACCEPTED'), booking.assigned_translator?.name ?? '', [
      { text: get('OK') },
    ]);
  else
    showAlert(get('APP_NAME'), get(endTexts[outcome]), [{ text: get('OK'), onPress: toBookings }]);
}

/**
 * Shows the wait for an interpreter after an immediate booking was ordered, and then the
 * interpreter who has accepted.
 */
export function BookingCounter({ booking: ordered }: { booking: Booking }) {
  const { id, due } = ordered;
  const { booking, outcome, isOffline, pollFaster } = useInterpreterSearch(ordered, showOutcome);
  const { cancelBooking } = useActions(bookings);
  const isCancelling = useStore((state) => state.bookings.loading);
  const isAccepted = outcome === 'accepted';
  const interpreter = booking.assigned_translator;
  const number = interpreter?.phone || interpreter?.mobile;

  const cancel = () =>
    confirmCancellation(ordered, () => {
      logAction('Cancel Booking', ordered);
      cancelBooking({ ...ordered, onCancelled: toBookings });
    });

  return (
    <LightBoxModal>
      <SceneFrame hideUrgentInfoBox title="BOOKING" isSending={isCancelling}>
        <FormBody
          style={styles.page}
          buttons={
            outcome ? (
              <StrongButton
                noMargin
                title={get('OK')}
                onPress={isAccepted ? () => toDetails(booking) : toBookings}
              />
            ) : (
              <QuietButton noMargin title={get('CANCEL')} onPress={cancel} />
            )
          }
        >
          <Text tag="h2" role="heading" style={styles.title}>
            {get('BOOKING_EMERGENCY')}
          </Text>
          {outcome && !isAccepted && (
            <Text tag="h3" role="alert" style={styles.text}>
              {get(endTexts[outcome])}
            </Text>
          )}
          {!outcome && (
            <>
              <Text tag="h3" style={styles.text}>
                {get('FIND_INTERPRETER')}
              </Text>
              <Counter
                bookingId={id}
                toDate={due ?? undefined}
                onReachEnd={pollFaster}
                containerStyle={styles.round}
                timerStyle={styles.time}
              />
              {isOffline && (
                <Text role="alert" style={styles.text}>
                  {get('NETWORK_ERROR')}
                </Text>
              )}
            </>
          )}
          <Text tag="h3" aria-label={handleAccesability(`#${id}`)} style={styles.text}>
            {`#${id}`}
          </Text>
          <Text tag="h2" style={styles.title}>
            {shownLanguage(booking.language_name)}
          </Text>
          {isAccepted && (
            <View aria-live="polite" style={styles.found}>
              <Text tag="h3" style={styles.title}>
                {get('BOOKING_ACCEPTED')}
              </Text>
              <Text tag="h3" style={styles.text}>
                {`${get('INTERPRETER')}: ${interpreter?.name ?? ''}`}
              </Text>
              {!!number && (
                <Text tag="h3" style={styles.text}>
                  {`${get('REACHABLE_BY_NUMBER')}: ${number}`}
                </Text>
              )}
            </View>
          )}
        </FormBody>
        <Spinner visible={isCancelling} />
      </SceneFrame>
    </LightBoxModal>
  );
}

const side = moderateScale(180);
const { colors, fonts } = theme;

const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', padding: 24, gap: 16 },
  title: { color: colors.dusky, fontFamily: fonts.bold, textAlign: 'center' },
  text: { color: colors.darkGray, textAlign: 'center' },
  round: {
    width: side,
    height: side,
    borderRadius: side / 2,
    borderWidth: 6,
    borderColor: colors.primary,
    alignItems: 'center',
    justifyContent: 'center',
  },
  time: { color: colors.dusky, fontFamily: fonts.bold, fontSize: moderateScale(40) },
  found: { alignItems: 'center', gap: 8 },
});
