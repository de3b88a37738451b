import { useCallback, useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  column,
  Counter,
  LightBoxModal,
  QuietButton,
  SceneFrame,
  Spinner,
  StrongButton,
  Text,
} from '@/components';
import { handleAccesability } from '@/core/appHelpers';
import { BookingStatus, cancelledStatuses } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { EventBus } from '@/core/eventBus';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { onReturn } from '@/platform/appInFront';
import { askToCancel } from '@/screens/bookings/cardActions';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { popFrom, settled } from '@/store/kit';
import { useActions, useStore } from '@/store/kit/useStore';
import { shownLanguage } from '@/store/languages/service';

type Props = { booking: Booking };

/** The wait for an interpreter who comes to the phone now. */
export const BookingCounter = ({ booking }: Props) => <Wait key={booking.id} booking={booking} />;

function Wait({ booking: ordered }: Props) {
  const { id, due, language_name } = ordered;
  const isCustomer = useStore(({ user }) => user.isCustomer);
  const { booking, ending, isCutOff, loading, look, expire } = useSearch(ordered, isCustomer);
  const [now] = useState(() => new Date());
  const { cancelBooking } = useActions(bookings);
  const interpreter = booking?.assigned_translator;
  const number = interpreter?.phone || interpreter?.mobile;

  const cancel = () =>
    askToCancel(() => {
      logAction('Cancel Booking', ordered);
      cancelBooking(ordered);
      toBookings();
    });

  return (
    <LightBoxModal>
      <SceneFrame hideUrgentInfoBox title="BOOKING">
        <ScrollView contentContainerStyle={styles.page}>
          <Text tag="h2" role="heading" style={styles.title}>
            {get('BOOKING_EMERGENCY')}
          </Text>
          {ending && (
            <Text tag="h3" role="alert" style={styles.text}>
              {get(ending)}
            </Text>
          )}
          {!booking && !ending && (
            <>
              <Text tag="h3" style={styles.text}>
                {get('FIND_INTERPRETER')}
              </Text>
              <Counter
                bookingId={id}
                fromDate={now}
                toDate={due ?? now}
                onBeforeEnd={isCustomer ? () => look(true) : undefined}
                onReachEnd={isCustomer ? expire : undefined}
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
            {shownLanguage(language_name)}
          </Text>
          {booking && (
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
        </ScrollView>
        <View style={styles.button}>
          {booking || ending ? (
            <StrongButton
              title={get('OK')}
              onPress={booking ? () => toDetails(booking) : toBookings}
            />
          ) : (
            <QuietButton title={get('CANCEL')} onPress={cancel} />
          )}
        </View>
        <Spinner visible={loading} />
      </SceneFrame>
    </LightBoxModal>
  );
}

const read = settled(BookingApi.getBookingById);

/** An alert waits until the screen has changed, in ms. */
const SOON = 500;

/** Leaves the wait, unless the customer has done so. */
const leaveFor = (open: () => void) => {
  popFrom({ key: 'bookingCounter' });
  open();
};
const toBookings = () => leaveFor(() => Router.open('customerMyBooking'));
const toDetails = (booking: Booking) => leaveFor(() => Router.open('bookingDetails', { booking }));

/** Until it is asked again what couldn't be learned, in ms. */
const AGAIN = 3000;

/** What is said when a search ends without an interpreter. */
const endings = { expired: 'BOOKING_EXPIRED', cancelled: 'BOOKING_CANCELLED' };

type Ending = keyof typeof endings;
type Outcome = 'accepted' | Ending;

const { assigned, started, completed } = BookingStatus;
/** The interpreter's call takes people out of the app: it may be over when they come back. */
const taken: number[] = [assigned, started, completed];

/** The search for somebody who takes a booking now: until one does, its time is over, or it is called off. */
function useSearch({ id }: Booking, isCustomer: boolean) {
  const [booking, setBooking] = useState<Booking>();
  const [outcome, setOutcome] = useState<Outcome>();
  const [loading, setLoading] = useState(false);
  const [isCutOff, setCutOff] = useState(false);
  /** Each is told once. Somebody who comes at the last moment is still good news. */
  const told = useRef<Outcome>(undefined);
  const isGone = useRef(false);
  useEffect(() => {
    isGone.current = false;
    return () => {
      isGone.current = true;
    };
  }, []);

  const end = useCallback(
    (now: Outcome, tell: () => void) => {
      if (told.current === now || told.current === 'accepted' || isGone.current) return;
      told.current = now;
      setOutcome(now);
      EventBus.emit('turnOffCounter', id);
      setTimeout(() => !isGone.current && told.current === now && tell(), SOON);
    },
    [id],
  );

  const giveUp = useCallback(
    (ending: Ending) =>
      end(ending, () =>
        showAlert(get('APP_NAME'), get(endings[ending]), [
          { text: get('OK'), onPress: toBookings },
        ]),
      ),
    [end],
  );

  /**
   * Asks until there is an answer: without one nobody can say that the search is over. When its time is
   * up, the back-end has to say so as well: the phone's clock may be ahead, or set to another place.
   */
  const look = useCallback(
    async (isTimeUp = false) => {
      setLoading(true);
      let found = await read(id);
      const isOpen = () =>
        !found.ok ||
        (isTimeUp && !told.current && found.answer.status_id === BookingStatus.pending);
      while (isOpen() && !isGone.current) {
        setLoading(false);
        setCutOff(!found.ok);
        await new Promise((resume) => setTimeout(resume, AGAIN));
        found = await read(id);
      }
      if (isGone.current || !found.ok) return;
      setLoading(false);
      setCutOff(false);
      const { status_id, assigned_translator } = found.answer;
      if (taken.includes(status_id)) {
        setBooking(found.answer);
        end('accepted', () =>
          showAlert(get('BOOKING_ACCEPTED'), assigned_translator?.name ?? '', [
            { text: get('OK') },
          ]),
        );
      } else if (cancelledStatuses.includes(status_id)) giveUp('cancelled');
      else if (status_id === BookingStatus.expired) giveUp('expired');
    },
    [id, end, giveUp],
  );

  useEffect(() => {
    if (!isCustomer) return;
    const stopLooking = onReturn(look);
    const hear = (event?: { booking?: Partial<Booking> }) => {
      // It may have happened to another of the customer's bookings, or unheard.
      if (!event?.booking || event.booking.id === id) void look();
    };
    const hearAccepted = (event?: { booking?: Partial<Booking> }) => {
      if (event?.booking?.id === id) CrashReporter.log(`Booking Accepted - Booking#: ${id}`);
      hear(event);
    };
    // The back-end may say first that nobody came; then the customer is being told.
    const hearEnd = (of: unknown) => {
      if (of !== id || told.current) return;
      told.current = 'expired';
      setOutcome('expired');
    };
    EventBus.on('notify-channel:BOOKINGS_ACCEPTED', hearAccepted);
    EventBus.on('notify-channel:BOOKINGS_CANCELLED', hear);
    EventBus.on('turnOffCounter', hearEnd);
    return () => {
      stopLooking();
      EventBus.removeListener('turnOffCounter', hearEnd);
      EventBus.removeListener('notify-channel:BOOKINGS_CANCELLED', hear);
      EventBus.removeListener('notify-channel:BOOKINGS_ACCEPTED', hearAccepted);
    };
  }, [id, isCustomer, look]);

  const ending = outcome && outcome !== 'accepted' ? endings[outcome] : undefined;
  return { booking, ending, isCutOff, loading, look, expire: () => giveUp('expired') };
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
  button: { ...column, padding: 12 },
});
