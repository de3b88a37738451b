import { useCallback, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import {
  BottomSheet,
  FlexibleBookingTimeSlot,
  QuietButton,
  StrongButton,
  Text,
  useIsLargeText,
  type BottomSheetHandle,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { askFirst } from '@/core/askFirst';
import { withoutSeconds } from '@/core/clockTimes';
import { BookingActions } from '@/core/constants';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import {
  createActionHandler,
  pastBookingActions,
  confirmRejection,
  submitTranslation,
  type ActionHandlers,
} from '@/screens/bookings/cardActions';
import { askToUpdate, isTooOld } from '@/store/app/updates';
import { bookings } from '@/store/bookings';
import { offerTexts, sessionsOf, sessionTexts } from '@/store/bookings/bookingTexts';
import type { Acceptance } from '@/store/bookings/forms';
import type { Booking, Sparse, TimeSlot } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { chooseSlot, isSameStart, offeredSlots, type OfferedSlot } from '@/store/bookings/slots';
import { clearSpinner, rememberAccount } from '@/store/kit';
import { useStore } from '@/store/kit/useStore';

// The questions after a tap on "Accept". The question about conflicting jobs is a scene of its own,
// Confirmation.tsx. The request is sent in store/bookings/sagas/acceptOffer.ts.

const { acceptBooking, acceptIfFree, rejectBooking, reserveBooking, unReserveBooking } =
  bookings.actions;

const handlers: ActionHandlers = {
  // Include the buttons of past bookings: the dashboard lists those as well, and uses these
  // handlers.
  ...pastBookingActions,
  // Opens the translation screen, where the interpreter can read the text before accepting it.
  [BookingActions.submitFile]: submitTranslation,
  [BookingActions.reserve]: (booking) => AppStore.dispatch(reserveBooking(booking)),
  [BookingActions.unreserve]: (booking) => AppStore.dispatch(unReserveBooking(booking)),
  [BookingActions.reject](booking) {
    logAction('Reject Booking', booking);
    confirmRejection(booking, () => AppStore.dispatch(rejectBooking(booking)));
  },
};

/** Accepts an offer on the dashboard, without a check for conflicts. */
export const acceptFromDashboard = (booking: Booking) => {
  logAction('Accept Booking', booking);
  AppStore.dispatch(acceptBooking(booking));
};

const buttons = () => ({ yes: get('ACCEPT'), no: get('CANCEL') });

/**
 * Adds the sessions of a group above the question, as the interpreter accepts all of them together.
 */
const withSessions = (sessions: string[], question: string) =>
  sessions.length ? `${sessions.join('\n')}\n\n${question}` : question;

const confirmAcceptance = (offer: Booking, onConfirmed: () => void) => {
  // Name the offer: the list may have moved under the user's finger.
  const question = withSessions(offerTexts(offer), get('ACCEPT_BOOKING_CONFIRMATION'));
  askFirst(question, onConfirmed, buttons());
};

/**
 * Handles the buttons on the cards of a list of offers. If the customer suggests several times, a
 * sheet opens to choose one. `accept` is called for the booking's own time; it must be stable,
 * because cards are memoized.
 */
export function useOffers(accept: (booking: Booking) => void) {
  const [opened, setOpened] = useState<Booking>();
  // Read the offer from the store: the customer may change its times while the sheet is open.
  const booking =
    useStore(({ bookings: { potentialBookings: offers } }) =>
      [...offers.emergency, ...offers.normal].find(({ id }) => id === opened?.id),
    ) ?? opened;
  const [isOpen, setOpen] = useState(false);
  const close = () => setOpen(false);
  const showSlots = useCallback((chosen: Booking) => {
    setOpened(chosen);
    setOpen(true);
  }, []);
  const handleAction = useMemo(
    () =>
      createActionHandler({
        ...handlers,
        [BookingActions.accept]: (offer) =>
          offeredSlots(offer).length
            ? showSlots(offer)
            : confirmAcceptance(offer, () => accept(offer)),
      }),
    [accept, showSlots],
  );

  const slotSheet = (
    <SlotSheet
      isOpen={isOpen}
      onClose={close}
      booking={booking}
      isSelectable
      onAccept={(slot, offer) => {
        const acceptOwnTime = () =>
          confirmAcceptance(offer, () => {
            close();
            accept(offer);
          });
        acceptSlot(slot, offer, acceptOwnTime, close);
      }}
    />
  );
  return { handleAction, showSlots, slotSheet };
}

/**
 * Accepts an offer from its details, after a confirmation. If sessions of a group conflict with
 * other jobs, the confirmation lists those jobs.
 */
export function acceptFromDetails(booking: Booking, onConfirmed = () => {}) {
  logAction('Accept Booking', booking);
  const conflictingSessions = sessionsOf(booking).filter(
    ({ translator_schedule }) => translator_schedule?.acceptable === false,
  );
  if (conflictingSessions.length) {
    // A long job can conflict with several sessions: list it only once.
    const jobs = new Map(
      conflictingSessions.flatMap(({ translator_schedule }) =>
        (translator_schedule?.booking ?? []).map((job) => [job.id, job]),
      ),
    );
    onConfirmed();
    return Router.open('multiBookingConfirmationModal', {
      booking,
      conflictedWithBookings: [...jobs.values()],
    });
  }

  const { due_date: date, due_time: start_time, end_time } = booking;
  const accept = () => {
    onConfirmed();
    AppStore.dispatch(acceptIfFree(booking));
  };
  const question = suggestion({ date, start_time, end_time });
  askFirst(withSessions(sessionTexts(booking), question), accept, buttons());
}

type Time = Sparse<Pick<TimeSlot, 'date' | 'start_time' | 'end_time'>>;

const suggestion = ({ date, start_time, end_time }: Time) =>
  get('SUGGESTED_BOOKING_ALERT', {
    date,
    start_time: withoutSeconds(start_time),
    end_time: withoutSeconds(end_time),
  });

type Props = {
  isOpen: boolean;
  onClose: () => void;
  booking: Booking | undefined;
  /** If false, the times are read-only. */
  isSelectable: boolean;
  /**
   * Called with the chosen time and the offer. The offer contains the latest times, but otherwise
   * the values that the interpreter saw before the sheet opened.
   */
  onAccept: (slot: OfferedSlot, offer: Booking) => void;
};

const isFree = ({ can_accept }: OfferedSlot) => can_accept ?? true;

/** The times that the customer suggests. The interpreter chooses one. */
export function SlotSheet({ isOpen, onClose, booking, isSelectable, onAccept }: Props) {
  const sheet = useRef<BottomSheetHandle>(null);
  const { height } = useWindowDimensions();
  const isLargeText = useIsLargeText();
  useEffect(() => {
    if (isOpen) sheet.current?.open();
    else sheet.current?.close();
  }, [isOpen]);
  const isEmpty = !booking || !offeredSlots(booking).length;
  const close = useEffectEvent(onClose);
  useEffect(() => {
    if (isOpen && isEmpty) close();
  }, [isOpen, isEmpty]);
  const title = get(isSelectable ? 'SUGGESTED_BOOKING_DESCRIPTION' : 'ALL_TIME_SLOTS');

  return (
    <BottomSheet
      ref={sheet}
      label={title}
      height={isLargeText ? Math.min(height * 0.85, moderateScale(450)) : moderateScale(330)}
      onLeave={onClose}
    >
      {booking && (
        <SlotChoice key={booking.id} {...{ title, onClose, booking, isSelectable, onAccept }} />
      )}
    </BottomSheet>
  );
}

type ChoiceProps = Omit<Props, 'isOpen'> & { title: string; booking: Booking };

/**
 * The content of the sheet. It is mounted each time the sheet opens, so no choice is carried over.
 */
function SlotChoice({ title, onClose, booking, isSelectable, onAccept }: ChoiceProps) {
  const [seen] = useState(booking);
  const [pressed, setPressed] = useState<OfferedSlot>();
  const [wasTried, setWasTried] = useState(false);
  // Look up the chosen time in the latest list: the customer may have removed it, or changed its
  // length.
  const slots = offeredSlots(booking);
  const selectedSlot = slots.find((slot) => isSameStart(slot, pressed) && isFree(slot));

  const accept = () => {
    if (!selectedSlot) return setWasTried(true);
    const { due, due_date, due_time, end_time, duration } = booking;
    onAccept(selectedSlot, { ...booking, ...seen, due, due_date, due_time, end_time, duration });
  };

  return (
    <>
      <ScrollView style={styles.scroller} contentContainerStyle={styles.content}>
        <Text role="heading" tag="h3" style={styles.title}>
          {title}
        </Text>
        {wasTried && !selectedSlot && (
          <Text role="alert" style={styles.missing}>
            {get('STILL_MISSING')}
          </Text>
        )}
        <View role={isSelectable ? 'radiogroup' : undefined}>
          {slots.map((slot) => {
            const isChosen = isSelectable && isSameStart(slot, selectedSlot);
            return (
              <FlexibleBookingTimeSlot
                key={`${slot.date} ${slot.start_time}`}
                date={slot.date}
                startTime={withoutSeconds(slot.start_time)}
                endTime={withoutSeconds(slot.end_time)}
                itemSlot={{
                  ...slot,
                  reason: conflictText(slot.reason, slot.conflict_booking) ?? slot.reason,
                }}
                isEditable={false}
                isSelectable={isSelectable}
                fontSize={theme.fontSizes.m.h2}
                radioBorderWith={isChosen ? 5 : 1}
                radioBorderColor={isChosen ? theme.colors.primary : undefined}
                onPress={() => (isFree(slot) ? setPressed(slot) : explain(slot))}
              />
            );
          })}
        </View>
      </ScrollView>
      <View style={styles.buttons}>
        <QuietButton block noMargin title={get('CLOSE')} onPress={onClose} />
        {isSelectable && (
          <StrongButton
            block
            noMargin
            title={get('ACCEPT')}
            isReady={!!selectedSlot}
            onPress={accept}
          />
        )}
      </View>
    </>
  );
}

const reasons: Record<string, string> = {
  booking_conflict: 'BOOKING_CONFLICT',
  booking_due_is_past: 'BOOKING_DUE_IS_IN_PAST',
  translator_unavailable_time: 'BOOKING_CONFLICT_TIME_WITH_TRANSLATOR_UNAVALIBILYT',
};

/** Explains why the interpreter can't take a time. Undefined for unknown reasons. */
export const conflictText = (
  reason?: string | null,
  booking?: number | null,
): string | undefined => {
  const text = reasons[reason ?? ''];
  return text && get(text, { booking });
};

const explain = ({ reason, conflict_booking }: OfferedSlot) => {
  const text = conflictText(reason, conflict_booking);
  if (text) showAlert(get('APP_NAME'), text, [{ text: get('OK'), style: 'cancel' }]);
};

/**
 * Accepts the offer at the chosen time. Calls `acceptOwnTime` instead if that is the booking's own
 * time.
 */
export function acceptSlot(
  slot: OfferedSlot,
  offer: Booking,
  acceptOwnTime: () => void,
  onConfirmed: () => void,
) {
  if (slot.date === offer.due_date && slot.start_time === offer.due_time) return acceptOwnTime();
  const chosen = chooseSlot(offer, slot);
  askFirst(withSessions(offerTexts(chosen), suggestion(slot)), () => {
    onConfirmed();
    checkAndAccept(chosen);
  });
}

/**
 * Accepts an offer. If it begins within three days, checks for conflicts first. Otherwise, checks
 * whether the app is up to date.
 */
export const checkAndAccept = (offer: Acceptance) => {
  if (BookingRules.isBookingMoreThan72hours(offer.due ?? '')) void acceptIfUpToDate(offer);
  else AppStore.dispatch(acceptIfFree(offer));
};

/**
 * Accepts the offer, unless this version of the app is too old. Also accepts it if the check fails.
 */
async function acceptIfUpToDate(offer: Acceptance) {
  const isSameAccount = rememberAccount();
  const spinner = 'BOOKING_SET_IS_POTENTIAL_LOADING';
  AppStore.dispatch({ type: spinner, payload: true });
  const mustUpdate = await isTooOld();
  if (isSameAccount()) {
    if (mustUpdate) askToUpdate();
    else AppStore.dispatch(acceptBooking(offer));
  }
  clearSpinner(spinner);
}

const styles = StyleSheet.create({
  // Hide the focus outline that browsers draw around the scrollable area when the sheet opens.
  scroller: { outlineWidth: 0 },
  content: { paddingHorizontal: 20, paddingTop: 8, paddingBottom: 12, gap: 8 },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  missing: { color: theme.textColor.danger, fontFamily: theme.fonts.medium },
  buttons: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    paddingVertical: 10,
    paddingHorizontal: 20,
    gap: 12,
  },
});
