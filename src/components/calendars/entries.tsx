import { StyleSheet, View } from 'react-native';
import { CalendarEventType } from '@/core/constants';
import { dateText, dayjs, type Dayjs } from '@/core/dates';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { handleAccesability } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { shownLanguage } from '@/store/languages/service';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';
import { List } from '../lists/List';
import { ListItem } from '../lists/ListItem';

export type CalendarItem = {
  event: Record<string, any>;
  /** A value of `CalendarEventType`. */
  eventType: string;
};

/** The entries of each day, by "YYYY-MM-DD". */
export type CalendarEntries = Record<string, CalendarItem[]>;

/** The props that the month, week and day view share. */
export type CalendarProps<Pressed = CalendarItem> = {
  events: CalendarEntries;
  /** The day that is shown first, "YYYY-MM-DD". */
  date?: string;
  callbackDateChanged?: (day: string) => void;
  callbackSelectedEvent?: (pressed: Pressed) => void;
};

export const DAY_FORMAT = 'YYYY-MM-DD';

/** The texts of a booking or an unavailable time. `label` is for screen readers. */
function textsOf({ event, eventType }: CalendarItem) {
  if (eventType === CalendarEventType.unavilableTime) {
    const title = get('UNAVAILABLE');
    return { title, label: handleAccesability(title) };
  }
  const title = `${get('BOK_NR')} ${event.id} ${shownLanguage(event.language_name)}`;
  const due = dateText(event.due, 'HH:mm');
  return {
    title,
    subTitle: eventType === CalendarEventType.booking ? due : undefined,
    label: `${handleAccesability(title)}, ${due}`,
  };
}

/** A short text for any kind of entry, for screen readers. */
export const labelOf = (item: CalendarItem) =>
  item.eventType === CalendarEventType.avilableTime ? get('AVAILABLE') : textsOf(item).label;

/** An entry with the times and texts that the day view shows. */
export type TimedEvent = CalendarItem & {
  start: Dayjs;
  end: Dayjs;
  title: string;
  summary: string;
};

/**
 * Returns the end of an event. If its time isn't after the start, the event ends on the next day.
 */
const endAfter = (start: Dayjs, end: Dayjs) => {
  if (!end.isValid()) return start;
  return end.isAfter(start) ? end : end.add(1, 'day');
};

export function timedEvent({ event, eventType }: CalendarItem): TimedEvent {
  if (eventType === CalendarEventType.avilableTime) {
    const names = bookingTypeNames(event.translator_available_booking_types).join(', ');
    const start = dayjs(event.available_from);
    return {
      event,
      eventType,
      start,
      end: endAfter(start, dayjs(event.available_until)),
      title: get('AVAILABLE'),
      summary: `${get('BOOKING_TYPES')}: ${names}`,
    };
  }
  if (eventType === CalendarEventType.unavilableTime) {
    // The store has split an unavailable time into one entry for each day, with a `date` such as
    // "2026-06-05 10:00:00-23:59:00".
    const [day, times = ''] = String(event.date).split(' ');
    const [start, end = start] = times.split('-').map((time) => dayjs(`${day} ${time}`));
    return {
      event,
      eventType,
      start,
      end: end.isSame(start) ? end : endAfter(start, end),
      title: get('UNAVAILABLE'),
      summary: 'Tid',
    };
  }
  const start = dayjs(event.due);
  return {
    event,
    eventType,
    start,
    end: start.add(Number(event.duration) || 0, 'minute'),
    title: `BOKN. ID: ${event.id} ${shownLanguage(event.language_name)}`,
    summary: 'Tid',
  };
}

type Props = { items: CalendarItem[]; onPress?: (item: CalendarItem) => void };

const EntryRow = ({ item, onPress }: { item: CalendarItem; onPress: Props['onPress'] }) => {
  const { title, subTitle, label } = textsOf(item);
  return (
    <ListItem
      renderTitleComponent={() => (
        <Text tag="h5" style={styles.title}>
          {title}
        </Text>
      )}
      subTitle={subTitle}
      listItemSubTitleStyle={styles.subTitle}
      accessibilityLabel={label}
      onPress={() => onPress?.(item)}
      renderRightComponent={() => (
        <Icon name="md-information-circle" size={moderateScale(20)} color={theme.colors.white} />
      )}
    />
  );
};

/** Entries without a valid date are sorted first. */
const startOf = (item: CalendarItem) => timedEvent(item).start.valueOf() || 0;

export const sortByStart = (items: CalendarItem[] = []) =>
  [...items].sort((one, other) => startOf(one) - startOf(other));

/** The entries of one day as a list. */
export const DayEntries = ({ items, onPress }: Props) => (
  <List>
    {sortByStart(items).map((item, index) => (
      <View key={`${item.eventType} ${item.event.id} ${index}`}>
        {index > 0 && <View style={styles.separator} />}
        {item.eventType === CalendarEventType.avilableTime ? (
          <AvailableSlots item={item} />
        ) : (
          <EntryRow item={item} onPress={onPress} />
        )}
      </View>
    ))}
  </List>
);

type LineProps = { label: string; values: string[] };

const Line = ({ label, values }: LineProps) => (
  <View style={styles.line}>
    <Text style={styles.text}>{`${label}  : `}</Text>
    {values.map((value, index) => (
      <Text key={`${index} ${value}`} tag="h5" style={styles.text}>
        {value}
      </Text>
    ))}
  </View>
);

/** An available time, with its booking types and hours. */
const AvailableSlots = ({ item: { event } }: { item: CalendarItem }) => (
  <PressArea onPress={() => Router.open('availabletime')} style={styles.row}>
    <Line
      label={get('BOOKING_TYPES')}
      values={bookingTypeNames(event.translator_available_booking_types).map((name) => `${name},`)}
    />
    <Line
      label={get('AVAILABLE_TIME')}
      values={[
        `${dateText(event.available_from, 'HH:mm')} - ${dateText(event.available_until, 'HH:mm')}`,
      ]}
    />
  </PressArea>
);

/** The booking types to which an available time can be limited. */
export const bookingTypeFilterOptions = (translate: (key: string) => string) => [
  { id: 'all', name: translate('B_TYPE_ALL') },
  { id: 'phone', name: translate('B_TYPE_PHONE') },
  { id: 'physical', name: translate('B_TYPE_PHYSICAL') },
  { id: 'video', name: translate('B_TYPE_VIDEO') },
  { id: 'video_skype', name: translate('B_TYPE_VIDEO_SKYPE') },
  { id: 'video_physical', name: translate('B_TYPE_VIDEO_PHYSICAL') },
  { id: 'convey', name: translate('B_TYPE_CONVEY') },
];

/** The names of booking types. An unknown type is shown as its id. */
export function bookingTypeNames(codes: string[] | null | undefined): string[] {
  const options = bookingTypeFilterOptions(get);
  return (codes ?? []).map((code) => options.find(({ id }) => id === code)?.name ?? code);
}

const styles = StyleSheet.create({
  title: { color: theme.colors.white, fontFamily: theme.fonts.bold },
  subTitle: { color: theme.colors.white },
  separator: { height: StyleSheet.hairlineWidth, backgroundColor: theme.colors.white },
  row: {
    minHeight: 44,
    justifyContent: 'center',
    padding: moderateScale(8),
    borderBottomWidth: moderateScale(1),
    borderBottomColor: theme.colors.white,
  },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  text: { color: theme.colors.white, fontFamily: theme.fonts.bold },
});
