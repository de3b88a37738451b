/*
 * Renders the notes around a booking card. Those above depend on the booking's group and, while it
 * is pending, on whether it was missed or is offered exclusively; those below come from
 * `noticesOf`, which picks the texts without rendering. An exclusive offer keeps its own clock, so
 * only that part re-renders each second. The role of the user is read from AppStore at render
 * time, without subscribing to it.
 */
import { useEffect, useState, type ReactNode } from 'react';
import { StyleSheet, View, type ColorValue } from 'react-native';
import { Icon, Text } from '@/components';
import { AppStore } from '@/core/appStore';
import { fromStockholm } from '@/core/dates';
import { Config } from '@/core/config';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { isPending, isTaken } from '@/store/bookings/rules';

/**
 * `NotesUnder` accepts `isMissedBooking` through this type but doesn't use it.
 */
type Props = { booking: Booking; isMissedBooking?: boolean };

/**
 * Notes at the top of a card: the booking belongs to a group, is offered exclusively, or was
 * missed.
 */
export function NotesAbove({ booking, isMissedBooking }: Props) {
  const { booking_group, booking_group_id, exclusive_until, reserved } = booking;
  // An empty `bookings` array is truthy, so it still counts as a group. When the conditions fail,
  // the value is false or another empty value, which React renders as nothing.
  const group = !!booking_group?.same_translator && booking_group.bookings && (
    <Note
      text={`${get('GROUP_BOOKING_TITLE')} # ${booking_group_id ?? booking_group.id}`}
      background={theme.colors.blue}
    />
  );
  // From here on the booking is pending; in other statuses only the group note can appear.
  if (!isPending(booking)) return group;
  // Comes before the check for exclusivity, so a missed booking doesn't show a countdown even if
  // it was offered exclusively.
  if (isMissedBooking)
    return (
      <>
        {group}
        <Note
          text={get(reserved ? 'YOU_RESERVED_THIS_JOB' : 'YOU_MISSED_THE_CHANCE')}
          background={theme.colors.lightPrimary}
        />
      </>
    );
  // The key remounts the offer when its end changes. Otherwise an offer that had run out would
  // keep its old `now`, and a new end would first show too much time left.
  return booking.is_exclusive ? (
    <ExclusiveOffer key={exclusive_until} until={exclusive_until}>
      {group}
    </ExclusiveOffer>
  ) : (
    group
  );
}

type Notice = { icon?: string; text: string };

/** Notices about a previous booking, a compensation, or a payment by the customer. */
export function noticesOf(booking: Booking): Notice[] {
  const { parent_booking_id: bookingId, is_compensation, direct_salary } = booking;
  const { isTranslator } = AppStore.getState().user;
  // Compensation and direct payment concern only an interpreter on a booking that is taken;
  // customers don't see these notices.
  const isJob = isTranslator && isTaken(booking);
  // Each entry is a chain of `&&`, so it yields either a notice or the falsy value that stopped
  // it. `bookingId` is compared with null because an id of 0 would otherwise be dropped.
  const notices: (Notice | false | null | undefined)[] = [
    bookingId != null &&
      Config.ENV !== 'ZEBAPP' && {
        text: get(isTranslator ? 'SHADOW_BOOKING_MESSAGE' : 'SHADOW_BOOKING_MESSAGE_CUSTOMER', {
          bookingId,
        }),
      },
    isJob && is_compensation && { text: get('COMPENSATION_FOR_PREV_BOOKING_FAILED') },
    isJob && direct_salary && { icon: 'md-cash', text: get('REQUEST_PAYMENT_TO_CUSTOMER') },
  ];
  // The `!!` test removes the falsy entries and narrows the type to `Notice`, which the return
  // type relies on.
  return notices.filter((notice) => !!notice);
}

/**
 * The text serves as the key, so notices of one booking need different texts.
 */
export const NotesUnder = ({ booking }: Props) =>
  noticesOf(booking).map((notice) => <Note key={notice.text} {...notice} />);

/**
 * In milliseconds; both the interval of the timer and the divisor for the clock.
 */
const SECOND = 1000;

type ExclusiveOfferProps = {
  /** The end of the exclusive offer, in Stockholm time. */
  until?: string | null;
  /** Rendered below the countdown. */
  children?: ReactNode;
};

/** Shows how long a booking is offered to this interpreter only, and says when that has ended. */
function ExclusiveOffer({ until, children }: ExclusiveOfferProps) {
  const timeLeft = useTimeLeft(until);
  // No end is different from a past end: with `undefined`, the offer stays open and just has no
  // countdown. Exactly 0 counts as ended, in line with `isRunning` below.
  const hasEnded = timeLeft !== undefined && timeLeft <= 0;
  return (
    <>
      {timeLeft !== undefined && !hasEnded && (
        <View role="timer" style={styles.timer}>
          <Icon name="timer-outline" size={moderateScale(18)} color={green} />
          <Text tag="h3" style={styles.time}>
            {clockText(timeLeft)}
          </Text>
        </View>
      )}
      {children}
      <Note
        text={get(hasEnded ? 'MULTIPLE_INTERPRETER_CAN_SEE_THIS_JOB' : 'OFFERED_BOOKING_TO_YOU')}
        background={theme.colors.lightPrimary}
      />
    </>
  );
}

/**
 * The milliseconds until the exclusive offer ends, updated every second. `undefined` if it has no
 * end.
 */
function useTimeLeft(until?: string | null) {
  // `Date.now` is passed uncalled, so React runs it once on mount instead of on each render.
  const [now, setNow] = useState(Date.now);
  // NaN stands for a missing end. Comparisons with it are false, so `isRunning` stays false and no
  // timer starts.
  const end = until ? fromStockholm(until).toDate().getTime() : NaN;
  const isRunning = end > now;
  // Depends on `isRunning` alone, so one interval lasts for the whole countdown. The tick that
  // reaches the end turns it false, and the cleanup stops the timer, as it does on unmount.
  useEffect(() => {
    if (!isRunning) return;
    // Reads the clock anew instead of subtracting a second, so late or skipped ticks don't add up
    // to an error.
    const timer = setInterval(() => setNow(Date.now()), SECOND);
    return () => clearInterval(timer);
  }, [isRunning]);
  // The last tick usually lands a little after the end, so the result can be negative.
  return Number.isNaN(end) ? undefined : end - now;
}

/**
 * Formats a time of zero or more as hours, minutes and seconds, rounded down: 3,725,900 ms is 3725
 * seconds, so 1, 2 and 5, shown as 01:02:05. Hours don't wrap into days, so 25 hours read
 * 25:00:00, and the last 900 ms read 00:00:00.
 */
const clockText = (milliseconds: number) => {
  const seconds = Math.floor(milliseconds / SECOND);
  return [seconds / 3600, (seconds / 60) % 60, seconds % 60]
    .map((part) => String(Math.floor(part)).padStart(2, '0'))
    .join(':');
};

const green = '#1D6B43';

/**
 * `color` applies to both icon and text. Without a `background`, the surface behind the note shows
 * through.
 */
type NoteProps = {
  icon?: string;
  text: string;
  isBold?: boolean;
  color?: ColorValue;
  background?: ColorValue;
};

/** A highlighted line of text, above or below a card's facts. */
export const Note = ({
  icon = 'information-circle',
  text,
  isBold,
  color = theme.colors.dusky,
  background,
}: NoteProps) => (
  <View style={[styles.note, { backgroundColor: background }]}>
    <Icon name={icon} size={moderateScale(18)} color={color} />
    <Text style={[styles.text, isBold && styles.bold, { color }]}>{text}</Text>
  </View>
);

/**
 * The `tabular-nums` variant gives digits equal width, so the centred clock doesn't shift as it
 * counts down.
 */
const styles = StyleSheet.create({
  timer: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    paddingVertical: 8,
    gap: 6,
    backgroundColor: '#DFF3E6',
  },
  time: { color: green, fontFamily: theme.fonts.bold, fontVariant: ['tabular-nums'] },
  note: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    paddingVertical: 9,
    paddingHorizontal: 14,
    gap: 8,
  },
  text: { flex: 1, fontFamily: theme.fonts.medium },
  bold: { fontFamily: theme.fonts.bold },
});
