import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  Counter,
  FormBody,
  LightBoxModal,
  QuietButton,
  SceneFrame,
  StrongButton,
  Text,
} from '@/components';
import { BookingStatus } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { EventBus } from '@/core/eventBus';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { handleAccesability } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { confirmCancellation } from '@/screens/bookings/cardActions';
import { bookings } from '@/store/bookings';
import { pollBooking } from '@/store/bookings/pollBooking';
import type { Booking } from '@/store/bookings/records';
import { isCancelled, isTaken } from '@/store/bookings/rules';
import { useActions, useStore } from '@/store/kit/useStore';
import { shownLanguage } from '@/store/languages/service';

/** Shown after an immediate booking was ordered, until an interpreter accepts it. */
export function BookingCounter({ booking: ordered }: { booking: Booking }) {
  const { id, due } = ordered;
  const { booking, outcome, isOffline, pollFaster } = useSearch(ordered);
  const [now] = useState(() => new Date());
  const { cancelBooking } = useActions(bookings);
  const isAccepted = outcome === 'accepted';
  const interpreter = booking.assigned_translator;
  const number = interpreter?.phone || interpreter?.mobile;

  const cancel = () =>
    confirmCancellation(ordered, () => {
      logAction('Cancel Booking', ordered);
      cancelBooking(ordered);
      toBookings();
    });

  return (
    <LightBoxModal>
      <SceneFrame hideUrgentInfoBox title="BOOKING">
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
              {get(endings[outcome])}
            </Text>
          )}
          {!outcome && (
            <>
              <Text tag="h3" style={styles.text}>
                {get('FIND_INTERPRETER')}
              </Text>
              <Counter
                bookingId={id}
                fromDate={now}
                toDate={due ?? now}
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
      </SceneFrame>
    </LightBoxModal>
  );
}

/** Milliseconds between the update of the screen and the alert that covers it. */
const ALERT_DELAY = 500;

/** Closes this screen if it is still in front, and opens the next one. */
const leaveFor = (open: () => void) => {
  Router.close('bookingCounter');
  open();
};
const toBookings = () => leaveFor(() => Router.open('customerMyBooking'));
const toDetails = (booking: Booking) => leaveFor(() => Router.open('bookingDetails', { booking }));

/** Messages for a search that has ended without an interpreter. */
const endings = { expired: 'BOOKING_EXPIRED', cancelled: 'BOOKING_CANCELLED' };

type Outcome = 'accepted' | keyof typeof endings;

const outcomeOf = (booking: Partial<Booking>): Outcome | undefined => {
  // `isTaken` is also true for a completed booking: the interpreter may have called before the
  // customer returns to the app.
  if (isTaken(booking)) return 'accepted';
  if (isCancelled(booking)) return 'cancelled';
  return booking.status_id === BookingStatus.expired ? 'expired' : undefined;
};

const showOutcome = (outcome: Outcome, { assigned_translator: interpreter }: Partial<Booking>) =>
  outcome === 'accepted'
    ? showAlert(get('BOOKING_ACCEPTED'), interpreter?.name ?? '', [{ text: get('OK') }])
    : showAlert(get('APP_NAME'), get(endings[outcome]), [{ text: get('OK'), onPress: toBookings }]);

/**
 * Polls the booking until the screen closes: an interpreter who has accepted can withdraw again.
 */
function useSearch(ordered: Booking) {
  const { id } = ordered;
  const isCustomer = useStore(({ user }) => user.isCustomer);
  const [booking, setBooking] = useState(ordered);
  const [isOffline, setOffline] = useState(false);
  const polling = useRef<ReturnType<typeof pollBooking>>(undefined);

  useEffect(() => {
    if (!isCustomer) return;
    let shown: Outcome | undefined;
    let alertTimer: ReturnType<typeof setTimeout>;
    const update = (current?: Booking) => {
      setOffline(!current);
      if (!current) return;
      setBooking((before) => ({ ...before, ...current }));
      const outcome = outcomeOf(current);
      if (outcome === shown) return;
      shown = outcome;
      clearTimeout(alertTimer);
      if (!outcome) return;
      EventBus.emit('turnOffCounter', id);
      if (outcome === 'accepted') CrashReporter.log(`Booking Accepted - Booking#: ${id}`);
      alertTimer = setTimeout(() => showOutcome(outcome, current), ALERT_DELAY);
    };
    // Emitted when the server reports that the search has expired. The module that emits it also
    // shows the message, so only update the screen.
    const unsubscribe = EventBus.on('turnOffCounter', (bookingId: unknown) => {
      if (bookingId !== id || shown) return;
      shown = 'expired';
      setBooking((before) => ({ ...before, status_id: BookingStatus.expired }));
    });
    polling.current = pollBooking(id, update);
    return () => {
      polling.current?.stop();
      clearTimeout(alertTimer);
      unsubscribe();
    };
  }, [id, isCustomer]);

  const pollFaster = () => polling.current?.pollFaster();
  return { booking, outcome: outcomeOf(booking), isOffline, pollFaster };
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
