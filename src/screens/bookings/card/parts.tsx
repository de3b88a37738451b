/*
 * Small building blocks for booking cards: a labelled fact, a status with a coloured dot, the
 * icons of a booking type, and the styles for the card's frame. The components get plain values
 * instead of a booking and take their colours and icons from lookup tables with a fallback, so an
 * unknown status or type still renders.
 */
import { StyleSheet, View } from 'react-native';
import { Icon, Text, useIsLargeText } from '@/components';
import { MaterialCommunityIcons, MaterialIcons, type IconSet } from '@/components/basics/iconSets';
import { BookingStatus, BookingType } from '@/core/constants';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';

/**
 * An empty `value` hides the label as well, so a caller can pass missing data as an empty string
 * without leaving a bare label behind.
 */
type Props = {
  label: string;
  value: string;
  /** Shows the value in larger text, because users look for this fact first. */
  isMain?: boolean;
  /**
   * A second text at the right edge, shown even if `value` is empty. With large text it moves
   * below the value.
   */
  beside?: string;
};

/**
 * The value is nested inside the label's Text, so both wrap as one paragraph rather than as two
 * columns. If `value` and `beside` are both empty, the outer View still renders, and so still
 * takes up a gap in its parent.
 */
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
/**
 * Shared by the statuses in which something is still to be decided; `settledColor` below marks
 * those with a fixed arrangement.
 */
const waitingColor = '#D08A00';
const settledColor = '#2F9461';

/**
 * Statuses not listed here, such as cancelled ones, get the red fallback in `StatusText`. A new
 * status therefore shows up red until it is added.
 */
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

/**
 * Without a text, nothing is rendered: a dot on its own would leave the status to be told by
 * colour alone.
 */
export const StatusText = ({ statusId, text }: { statusId: number; text: string }) =>
  text ? (
    <View style={styles.status}>
      <View style={[styles.dot, { backgroundColor: statusColors[statusId] ?? theme.colors.red }]} />
      <Text style={styles.text}>{text}</Text>
    </View>
  ) : null;

/**
 * `set` is only given for icons from another icon set; when it is left out, the choice is up to
 * `Icon`.
 */
type TypeIcon = { name: string; set?: IconSet };

const phone = { name: 'md-call' };
const place = { name: 'location-sharp' };
const camera = { name: 'videocam' };

/**
 * Icons appear in array order, so `videoPhysical` shows the camera before the place. `EmojiView`
 * uses the name as key, so names within one type must differ. Types without an entry get the help
 * icon.
 */
const typeIcons: Record<string, TypeIcon[]> = {
  [BookingType.phone]: [phone],
  [BookingType.physical]: [place],
  [BookingType.videoJitsi]: [camera],
  [BookingType.videoSkype]: [camera],
  [BookingType.videoPhysical]: [camera, place],
  [BookingType.convey]: [{ name: 'clipboard-text', set: MaterialCommunityIcons }],
  [BookingType.textTranslations]: [{ name: 'sticky-note-2', set: MaterialIcons }],
};

/** The icons need no label for screen readers: the name of the type is shown beside them. */
export const EmojiView = ({ bookingType }: { bookingType: string }) => (
  <View style={styles.typeIcons}>
    {(typeIcons[bookingType] ?? [{ name: 'help' }]).map((icon) => (
      <Icon key={icon.name} {...icon} size={moderateScale(16)} color={theme.textColor.dark} />
    ))}
  </View>
);

/**
 * The frame of a card. `overflow: 'hidden'` clips children to the rounded corners, which matters
 * for coloured notes that reach the edge. The footer wraps, so its contents move to another line
 * when text is large or the screen narrow.
 */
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
    // Keep the header in front of the facts: the press area of its icon for alternative times
    // extends over them.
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

/**
 * In `row`, baseline alignment keeps a larger main value level with the text beside it. In
 * `beside`, the automatic left margin holds the text at the right edge even when there is no
 * value, and the maximum width leaves over half the row to the label.
 */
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
  typeIcons: {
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
});
