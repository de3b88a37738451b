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
import { handleAccesability } from '@/core/appHelpers';
import { BookingStatus } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { EventBus } from '@/core/eventBus';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { confirmCancellation } from '@/screens/bookings/cardActions';
import { bookings } from '@/store/bookings';
import { pollBooking } from '@/store/bookings/pollBooking';
import type { Booking } from '@/store/bookings/records';
import { isCancelled, isTaken } from '@/store/bookings/rules';
import { closeIfInFront } from '@/store/kit';
import { useActions, useStore } from '@/store/kit/useStore';
import { shownLanguage } from '@/store/languages/service';

type Props = { booking: Booking };

/** The wait for an interpreter who comes to the phone now. */
export const BookingCounter = ({ booking }: Props) => <Wait key={booking.id} booking={booking} />;

function Wait({ booking: ordered }: Props) {
  const { id, due } = ordered;
  const { booking, outcome, isCutOff, insist } = useSearch(ordered);
  const [now] = useState(() => new Date());
  const { cancelBooking } = useActions(bookings);
  const isAccepted = outcome === 'accepted';
  const interpreter = booking.assigned_translator;
  const number = interpreter?.phone || interpreter?.mobile;

  const cancel = () =>
    confirmCancellation(() => {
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
                onReachEnd={insist}
                containerStyle={styles.round}
                timerStyle={styles.time}
              />
              {isCutOff && (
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

/** An alert waits until the screen has changed, in ms. */
const SOON = 500;

/** Leaves the wait, unless the customer has done so. */
const leaveFor = (open: () => void) => {
  closeIfInFront({ key: 'bookingCounter' });
  open();
};
const toBookings = () => leaveFor(() => Router.open('customerMyBooking'));
const toDetails = (booking: Booking) => leaveFor(() => Router.open('bookingDetails', { booking }));

/** What is said when a search ends without an interpreter. */
const endings = { expired: 'BOOKING_EXPIRED', cancelled: 'BOOKING_CANCELLED' };

type Outcome = 'accepted' | keyof typeof endings;

const outcomeOf = (now: Partial<Booking>): Outcome | undefined => {
  // An interpreter's call takes people out of the app: it may be over when they come back.
  if (isTaken(now)) return 'accepted';
  if (isCancelled(now)) return 'cancelled';
  return now.status_id === BookingStatus.expired ? 'expired' : undefined;
};

const tell = (outcome: Outcome, { assigned_translator: interpreter }: Partial<Booking>) =>
  outcome === 'accepted'
    ? showAlert(get('BOOKING_ACCEPTED'), interpreter?.name ?? '', [{ text: get('OK') }])
    : showAlert(get('APP_NAME'), get(endings[outcome]), [{ text: get('OK'), onPress: toBookings }]);

/** The search for somebody who takes a booking now: until one does, its time is over, or it is called off. */
function useSearch(ordered: Booking) {
  const { id } = ordered;
  const isCustomer = useStore(({ user }) => user.isCustomer);
  const [booking, setBooking] = useState(ordered);
  const [outcome, setOutcome] = useState<Outcome>();
  const [isCutOff, setCutOff] = useState(false);
  const search = useRef<ReturnType<typeof pollBooking>>(undefined);

  useEffect(() => {
    if (!isCustomer) return;
    let told: Outcome | undefined;
    let telling: ReturnType<typeof setTimeout>;
    const end = (next: Outcome) => {
      told = next;
      setOutcome(next);
    };
    const see = (now?: Partial<Booking>) => {
      setCutOff(!now);
      const next = now && outcomeOf(now);
      // Somebody who comes at the last moment is still good news.
      if (!now || (told === 'accepted' && next !== told)) return;
      setBooking((before) => ({ ...before, ...now }));
      if (!next || next === told) return;
      end(next);
      EventBus.emit('turnOffCounter', id);
      if (next === 'accepted') CrashReporter.log(`Booking Accepted - Booking#: ${id}`);
      clearTimeout(telling);
      telling = setTimeout(() => tell(next, now), SOON);
    };
    // The back-end may say first that nobody came; then the customer is being told.
    const hearEnd = (of: unknown) => {
      if (of === id && !told) end('expired');
    };
    search.current = pollBooking(id, see);
    const stopHearing = EventBus.on('turnOffCounter', hearEnd);
    return () => {
      search.current?.stop();
      clearTimeout(telling);
      stopHearing();
    };
  }, [id, isCustomer]);

  return { booking, outcome, isCutOff, insist: () => search.current?.pollFaster() };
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
