import { useEffect, useRef, useState, type ReactNode } from 'react';
import { StyleSheet, View, type HostInstance } from 'react-native';
import { useSelector } from 'react-redux';
import { Button, Icon, Text, useIsLargeText } from '@/components';
import { moveFocus } from '@/components/overlays/focus';
import { MaterialCommunityIcons, MaterialIcons, type IconSet } from '@/components/basics/iconSets';
import { BookingStatus, BookingType } from '@/core/constants';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { RootState } from '@/core/appStore';
import type { Booking } from '@/store/bookings/records';

type Props = {
  label: string;
  value: string;
  /** Shows the value in larger text, because users look for this fact first. */
  isMain?: boolean;
  /** Shown at the right of the row. */
  beside?: string;
};

export const Fact = ({ label, value, isMain, beside }: Props) => {
  const isLargeText = useIsLargeText();
  return (
    <View style={isLargeText ? styles.column : styles.row}>
      {!!value && (
        <Text style={styles.label}>
          {`${label}: `}
          <Text tag={isMain ? 'h3' : 'h4'} style={[styles.value, isMain && styles.main]}>
            {value}
          </Text>
        </Text>
      )}
      {!!beside && <Text style={[styles.value, !isLargeText && styles.beside]}>{beside}</Text>}
    </View>
  );
};

const {
  assigned,
  planned,
  started,
  completed,
  pending,
  temporaryPending,
  toBePlanned,
  offered,
  inReview,
} = BookingStatus;
const waitingColor = '#D08A00';
const settledColor = '#2F9461';

const statusColors: Record<number, string> = {
  [pending]: waitingColor,
  [temporaryPending]: waitingColor,
  [toBePlanned]: waitingColor,
  [offered]: waitingColor,
  [inReview]: waitingColor,
  [assigned]: settledColor,
  [planned]: settledColor,
  [started]: theme.colors.primary,
  [completed]: theme.colors.iron,
};

/** The status with a coloured dot, which helps to find a booking while scrolling. */
export const StatusText = ({ statusId, text }: { statusId: number; text: string }) =>
  text ? (
    <View style={styles.status}>
      <View style={[styles.dot, { backgroundColor: statusColors[statusId] ?? theme.colors.red }]} />
      <Text style={styles.text}>{text}</Text>
    </View>
  ) : null;

type TypeIcon = { name: string; set?: IconSet };

const phone = { name: 'md-call' };
const place = { name: 'location-sharp' };
const camera = { name: 'videocam' };

const typeIcons: Record<string, TypeIcon[]> = {
  [BookingType.phone]: [phone],
  [BookingType.physical]: [place],
  [BookingType.videoJitsi]: [camera],
  [BookingType.videoSkype]: [camera],
  [BookingType.videoPhysical]: [camera, place],
  [BookingType.convey]: [{ name: 'clipboard-text', set: MaterialCommunityIcons }],
  [BookingType.textTranslations]: [{ name: 'sticky-note-2', set: MaterialIcons }],
};

/** Icons for the type of a booking. They have no label: the type's name is shown beside them. */
export const EmojiView = ({ bookingType }: { bookingType: string }) => (
  <View style={styles.tile}>
    {(typeIcons[bookingType] ?? [{ name: 'help' }]).map((picture) => (
      <Icon key={picture.name} {...picture} size={moderateScale(16)} color={theme.textColor.dark} />
    ))}
  </View>
);

type NamedInterpreterProps = {
  booking: Booking;
  /** Whether the message that the customer has requested this interpreter can cover the card. */
  hasMessage: boolean;
  /** Enlarges the message, for large cards. */
  isLarge?: boolean;
  children: ReactNode;
};

/** Keeps the keyboard focus away from the buttons under the message. Only needed on the web. */
const notFocusable = { inert: true };

/**
 * The dismissed messages, each as a user id and a booking id. Kept outside of the component,
 * because lists unmount cards that are far outside the screen.
 */
const dismissed = new Set<string>();

/**
 * If the customer has requested this interpreter, covers the card with a message until it is
 * dismissed.
 */
export function NamedInterpreter({
  booking,
  hasMessage,
  isLarge,
  children,
}: NamedInterpreterProps) {
  const myId = useSelector((root: RootState) => root.user.userDetails?.id);
  const messageId = `${myId} ${booking.id}`;
  const [isUnread] = useState(
    () =>
      !dismissed.has(messageId) &&
      !!booking.specific_translators?.some(({ translator_id }) => translator_id === myId),
  );
  const [isDismissed, setDismissed] = useState(false);
  const card = useRef<HostInstance>(null);
  useEffect(() => {
    // Move the focus to the card: the button that had it has just disappeared.
    if (isDismissed) moveFocus(card);
  }, [isDismissed]);
  const dismiss = () => {
    dismissed.add(messageId);
    setDismissed(true);
  };
  const isCovered = hasMessage && isUnread && !isDismissed;
  return (
    <View style={styles.both}>
      <View
        ref={card}
        aria-hidden={isCovered}
        {...(isCovered && notFocusable)}
        style={[styles.layer, isCovered && styles.faded]}
      >
        {children}
      </View>
      {isCovered && (
        <View style={[styles.layer, styles.cover, isLarge && styles.darker]}>
          <Icon
            name={isLarge ? 'ios-alert-outline' : 'alert-circle'}
            size={moderateScale(isLarge ? 60 : 30)}
            color={theme.colors.warning}
          />
          <Text style={styles.namedInterpreterText}>{get('SPECIFIC_BOOKING_MESSAGE')}</Text>
          <Button
            round
            title={get('OK')}
            color="primary"
            textColor="light"
            size="small"
            containerStyle={isLarge && styles.wide}
            onPress={dismiss}
          />
        </View>
      )}
    </View>
  );
}

export const cardStyles = StyleSheet.create({
  card: {
    marginHorizontal: 12,
    marginVertical: 7,
    overflow: 'hidden',
    borderRadius: 14,
    backgroundColor: theme.colors.lightGrey,
  },
  header: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    paddingTop: 14,
    paddingHorizontal: 14,
    gap: 8,
    // Stack this row on top of the facts, which the press area of one of its icons overlaps.
    zIndex: 1,
  },
  number: { color: theme.textColor.primary, fontFamily: theme.fonts.bold },
  when: { flexShrink: 0, color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  facts: { paddingVertical: 12, paddingHorizontal: 14, gap: 6 },
  footer: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    marginHorizontal: 14,
    paddingVertical: 10,
    gap: 10,
    borderTopWidth: 1,
    borderColor: theme.colors.grey,
  },
  type: {
    flexGrow: 1,
    flexShrink: 1,
    color: theme.colors.dusky,
    fontFamily: theme.fonts.medium,
  },
});

const styles = StyleSheet.create({
  column: { gap: 6 },
  row: {
    flexDirection: 'row',
    alignItems: 'baseline',
    justifyContent: 'space-between',
    columnGap: 12,
  },
  label: { flexShrink: 1, color: theme.textColor.dark },
  value: { color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  main: { fontFamily: theme.fonts.bold },
  beside: { flexShrink: 0, maxWidth: '45%', marginLeft: 'auto', textAlign: 'right' },
  status: { flexDirection: 'row', alignItems: 'baseline', gap: 6 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  text: { flexShrink: 1, color: theme.colors.dusky },
  tile: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    minWidth: moderateScale(30),
    height: moderateScale(30),
    paddingHorizontal: moderateScale(6),
    gap: 2,
    borderRadius: 8,
    backgroundColor: theme.colors.bluishGray,
  },
  // The message that covers a card is a second column, moved over the card by its negative margin.
  // So both are as high as the taller one, which `position: 'absolute'` doesn't achieve.
  both: { flexDirection: 'row' },
  layer: { width: '100%', flexShrink: 0 },
  faded: { opacity: 0.2 },
  cover: {
    marginLeft: '-100%',
    backgroundColor: 'rgba(0, 0, 0, 0.6)',
    alignItems: 'center',
    justifyContent: 'center',
    padding: 16,
    gap: 8,
  },
  darker: { backgroundColor: 'rgba(0, 0, 0, 0.8)' },
  wide: { width: '40%' },
  namedInterpreterText: {
    textAlign: 'center',
    color: theme.textColor.light,
    fontFamily: theme.fonts.medium,
  },
});
