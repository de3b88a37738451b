import { useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import {
  BottomSheet,
  FlexibleBookingTimeSlot,
  QuietButton,
  StrongButton,
  Text,
  useLargeText,
  type BottomSheetHandle,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { askFirst } from '@/core/askFirst';
import { withoutSeconds } from '@/core/clockTimes';
import { BookingActions } from '@/core/constants';
import { dayjs } from '@/core/dates';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import {
  answerBy,
  answersOver,
  confirmRejection,
  submitTranslation,
  type Answers,
} from '@/screens/bookings/cardActions';
import { askToUpdate, isTooOld } from '@/store/app/updates';
import { bookings } from '@/store/bookings';
import type { Acceptance } from '@/store/bookings/forms';
import type { Booking, JudgedSlot, Sparse, TimeSlot } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { clearSpinner } from '@/store/kit';
import { useStore } from '@/store/kit/useStore';

// An offer from the press on "Accept" to the request, with all that the interpreter is asked in between.
// Only the question about jobs that are in the way has a scene of its own: Confirmation.tsx.

const {
  acceptBooking,
  getBookingsConflictWithBooking,
  rejectBooking,
  reserveBooking,
  unReserveBooking,
} = bookings.actions;

const answers: Answers = {
  // The dashboard also shows what is over.
  ...answersOver,
  // Before a text is taken, one sees there what there is to translate.
  [BookingActions.submitFile]: submitTranslation,
  [BookingActions.reserve]: (booking) => AppStore.dispatch(reserveBooking(booking)),
  [BookingActions.unreserve]: (booking) => AppStore.dispatch(unReserveBooking(booking)),
  [BookingActions.reject](booking) {
    logAction('Reject Booking', booking);
    confirmRejection(() => AppStore.dispatch(rejectBooking(booking)));
  },
};

/** How the list of offers takes one at its own time. */
export const acceptFromList = (booking: Booking) => acceptInTime(booking, booking.due ?? '');

/** The dashboard takes it as it is. */
export const acceptFromDashboard = (booking: Booking) => {
  logAction('Accept Booking', booking);
  AppStore.dispatch(acceptBooking(booking));
};

const confirmAcceptance = (onConfirmed: () => void) =>
  askFirst(get('ACCEPT_BOOKING_CONFIRMATION'), onConfirmed, {
    yes: get('ACCEPT'),
    no: get('CANCEL'),
  });

/**
 * What a list of offers does with the wishes of its cards. `accept` takes a booking at its own time; keep
 * it the same from draw to draw. Where the customer offers several times, the sheet lets one be chosen.
 */
export function useOffers(accept: (booking: Booking) => void) {
  const [opened, setOpened] = useState<Booking>();
  // The customer may change its times while the interpreter chooses one.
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
  const answer = useMemo(
    () =>
      answerBy({
        ...answers,
        [BookingActions.accept]: (offer) =>
          offer.booking_time_slots?.length
            ? showSlots(offer)
            : confirmAcceptance(() => accept(offer)),
      }),
    [accept, showSlots],
  );

  const acceptOwnTime = () =>
    confirmAcceptance(() => {
      close();
      if (booking) accept(booking);
    });
  const slotSheet = (
    <SlotSheet
      isOpen={isOpen}
      onClose={close}
      slots={booking ? offeredSlots(booking) : []}
      isSelectable
      onAccept={(slot) => booking && acceptAt(slot, booking, acceptOwnTime, close)}
    />
  );
  return { answer, showSlots, slotSheet };
}

/** In the details the question names the time, and a group that clashes with other jobs is asked about as a whole. */
export function acceptAsShown(booking: Booking, isGroupBooking: boolean, onConfirmed: () => void) {
  logAction('Accept Booking', booking);
  const inTheWay = (booking.booking_group?.bookings ?? []).filter(
    ({ translator_schedule }) => translator_schedule?.acceptable === false,
  );
  if (isGroupBooking && inTheWay.length) {
    onConfirmed();
    return Router.open('multiBookingConfirmationModal', {
      booking,
      conflictedBookings: inTheWay,
      conflictedWithBookings: inTheWay.flatMap(
        ({ translator_schedule }) => translator_schedule?.booking ?? [],
      ),
    });
  }

  const { due_date: date, due_time: start_time, end_time } = booking;
  const accept = () => {
    onConfirmed();
    AppStore.dispatch(getBookingsConflictWithBooking(booking));
  };
  askFirst(suggestion({ date, start_time, end_time }), accept, {
    yes: get('ACCEPT'),
    no: get('CANCEL'),
  });
}

type Time = Sparse<Pick<TimeSlot, 'date' | 'start_time' | 'end_time'>>;

const suggestion = ({ date, start_time, end_time }: Time) =>
  get('SUGGESTED_BOOKING_ALERT', {
    date,
    start_time: withoutSeconds(start_time),
    end_time: withoutSeconds(end_time),
  });

/** An offered time; whether the interpreter can take it is missing until the back-end has judged it. */
export type OfferedSlot = TimeSlot & Partial<JudgedSlot>;

/**
 * The times that the customer offers, as they fit the interpreter as soon as the back-end has said how.
 * A booking that a notification opens comes without the customer's own list of them.
 */
export function offeredSlots(booking: Booking): OfferedSlot[] {
  const { booking_time_slots, acceptable_booking_dates: judged, is_flexible_booking } = booking;
  const offered = booking_time_slots ?? [];
  // Once one of them is taken, the list that somebody opened it from still holds them all.
  if (!(is_flexible_booking ?? offered.length)) return [];
  if (judged?.length) return judged;
  // Unjudged, they lack the time at which the booking stands.
  const { due_date: date, due_time: start_time, end_time } = booking;
  const own = date && start_time && end_time ? { date, start_time, end_time } : undefined;
  return own ? [own, ...offered.filter((slot) => !isSame(slot, own))] : offered;
}

type Props = {
  isOpen: boolean;
  onClose: () => void;
  slots: OfferedSlot[];
  /** Else the times can only be read. */
  isSelectable: boolean;
  onAccept: (slot: OfferedSlot) => void;
};

const isSame = (one: OfferedSlot, other?: OfferedSlot) =>
  one.date === other?.date && one.start_time === other.start_time;

const isFree = ({ can_accept }: OfferedSlot) => can_accept ?? true;

/** The times that a customer offers, one of which an interpreter takes. */
export function SlotSheet({ isOpen, onClose, slots, isSelectable, onAccept }: Props) {
  const sheet = useRef<BottomSheetHandle>(null);
  const { height } = useWindowDimensions();
  const isLargeText = useLargeText();
  const [pressed, press] = useState<OfferedSlot>();
  // The customer may take it back, or change its length, while the interpreter looks at it.
  const selectedSlot = slots.find((slot) => isSame(slot, pressed) && isFree(slot));
  const [wasTried, setTried] = useState(false);
  const [wasOpen, setWasOpen] = useState(isOpen);
  if (wasOpen !== isOpen) {
    setWasOpen(isOpen);
    // What was chosen for one booking must not be accepted for the next.
    if (isOpen) press(undefined);
    setTried(false);
  }
  useEffect(() => {
    if (isOpen) sheet.current?.open();
    else sheet.current?.close();
  }, [isOpen]);

  const onPressSlot = (slot: OfferedSlot) => {
    if (isFree(slot)) press(slot);
    else explain(slot);
  };

  const title = get(isSelectable ? 'SUGGESTED_BOOKING_DESCRIPTION' : 'ALL_TIME_SLOTS');
  return (
    <BottomSheet
      ref={sheet}
      label={title}
      height={isLargeText ? Math.min(height * 0.85, moderateScale(450)) : moderateScale(330)}
      onLeave={onClose}
    >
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
            const isChosen = isSelectable && isSame(slot, selectedSlot);
            return (
              <FlexibleBookingTimeSlot
                key={`${slot.date} ${slot.start_time}`}
                date={slot.date}
                startTime={withoutSeconds(slot.start_time)}
                endTime={withoutSeconds(slot.end_time)}
                itemSlot={{
                  ...slot,
                  reason: whyNot(slot.reason, slot.conflict_booking) ?? slot.reason,
                }}
                isEditable={false}
                isSelectable={isSelectable}
                fontSize={theme.fontSizes.m.h2}
                radioBorderWith={isChosen ? 5 : 1}
                radioBorderColor={isChosen ? theme.colors.primary : undefined}
                onPress={() => onPressSlot(slot)}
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
            isWaiting={!selectedSlot}
            onPress={() => (selectedSlot ? onAccept(selectedSlot) : setTried(true))}
          />
        )}
      </View>
    </BottomSheet>
  );
}

const reasons: Record<string, string> = {
  booking_conflict: 'BOOKING_CONFLICT',
  booking_due_is_past: 'BOOKING_DUE_IS_IN_PAST',
  translator_unavailable_time: 'BOOKING_CONFLICT_TIME_WITH_TRANSLATOR_UNAVALIBILYT',
};

/** Why an interpreter can't come at a time, for the reasons that the app knows. */
export const whyNot = (reason?: string | null, booking?: number | null): string | undefined => {
  const text = reasons[reason ?? ''];
  return text && get(text, { booking });
};

const explain = ({ reason, conflict_booking }: OfferedSlot) => {
  const text = whyNot(reason, conflict_booking);
  if (text) showAlert(get('APP_NAME'), text, [{ text: get('OK'), style: 'cancel' }]);
};

const me = () => AppStore.getState().user.userDetails;

/** Takes a booking at the chosen time; `acceptOwnTime` asks about the one at which it stands anyway. */
export function acceptAt(
  slot: OfferedSlot,
  { id, due_date, due_time }: Pick<Booking, 'id' | 'due_date' | 'due_time'>,
  acceptOwnTime: () => void,
  onConfirmed: () => void,
) {
  const { date, start_time } = slot;
  if (date === due_date && start_time === due_time) return acceptOwnTime();
  const start = dayjs(`${date} ${start_time}`, 'YYYY-MM-DD HH:mm:ss');
  askFirst(suggestion(slot), () => {
    onConfirmed();
    const { id: myId, translator_data } = me()!;
    const acceptance = {
      is_flexible_booking: true,
      id,
      time_slot: start.format('YYYY-MM-DD HH:mm'),
      translator_id: translator_data?.translator_availability?.translator_id ?? myId,
    };
    acceptInTime(acceptance, start.toDate());
  });
}

/** Bookings within three days are checked for conflicts first, later ones for the app's version. */
const acceptInTime = (acceptance: Acceptance, start: string | Date) => {
  if (BookingRules.isBookingMoreThan72hours(start)) void acceptIfUpToDate(acceptance);
  else AppStore.dispatch(getBookingsConflictWithBooking(acceptance));
};

/** Accepts what lies more than three days ahead, unless the app is known to be too old for it. */
async function acceptIfUpToDate(acceptance: Acceptance) {
  const asker = me()?.id;
  const spinner = 'BOOKING_SET_IS_POTENTIAL_LOADING';
  AppStore.dispatch({ type: spinner, payload: true });
  const mustUpdate = await isTooOld();
  if (me()?.id === asker) {
    if (mustUpdate) askToUpdate();
    else AppStore.dispatch(acceptBooking(acceptance));
  }
  clearSpinner(spinner);
}

const styles = StyleSheet.create({
  // Browsers frame what can be scrolled by keys when the sheet opens.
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
