import { StyleSheet, View } from 'react-native';
import { CheckBox, Icon, PressArea, Text } from '@/components';
import { minutesBetween, minutesOf, withoutSeconds } from '@/core/clockTimes';
import { theme, type HeadingTag } from '@/core/theme';
import { get } from '@/i18n';
import type { Week } from '@/store/availableTime';

type Props = {
  name: DayName;
  day: Week[DayName];
  onToggle: () => void;
  onAdd: () => void;
  onEdit: (index: number) => void;
  onRemove: (index: number) => void;
};

/** A weekday in the form of a weekly schedule. Its hours are shown while the day is ticked. */
export const DayHours = ({ name, day, onToggle, onAdd, onEdit, onRemove }: Props) => {
  const { active, day_schedule: slots } = day;
  return (
    <View style={styles.day}>
      <View style={styles.row}>
        <CheckBox
          isChecked={active}
          rightText={name}
          accessibilityLabel={name}
          textTag="h3"
          textStyle={styles.name}
          onClick={onToggle}
          style={styles.box}
        />
        {active && slots.length < MAX_SLOTS && (
          <PressArea
            accessibilityLabel={`${get('ADD')}, ${name}`}
            hitSlop={6}
            onPress={onAdd}
            style={styles.add}
          >
            <Icon name="add" size={22} color={theme.colors.white} />
          </PressArea>
        )}
      </View>
      {active &&
        slots.map(({ start_time, end_time, booking_types }, index) => (
          <TimeSlot
            key={`${start_time} ${index}`}
            startTime={withoutSeconds(start_time)}
            endTime={withoutSeconds(end_time)}
            bookingTypes={booking_types}
            bookingTypesData={slotTypes()}
            onPress={() => onEdit(index)}
            onPressDelete={() => onRemove(index)}
          />
        ))}
    </View>
  );
};

type TimeSlotProps = {
  startTime: string;
  endTime: string;
  bookingTypes: (string | number)[];
  bookingTypesData: SlotType[];
  onPress: () => void;
  onPressDelete: () => void;
  fontSize?: HeadingTag;
};

type TimeProps = { label: string; time: string; tag: HeadingTag };

const Time = ({ label, time, tag }: TimeProps) => (
  <View style={styles.time}>
    <Text style={styles.label}>{`${label}:`}</Text>
    <View style={styles.clock}>
      <Icon name="time-outline" size={18} color={theme.colors.primary} />
      <Text tag={tag} style={styles.value}>
        {time}
      </Text>
    </View>
  </View>
);

/** One row of hours, with its booking types. */
const TimeSlot = ({
  startTime,
  endTime,
  bookingTypes,
  bookingTypesData,
  onPress,
  onPressDelete,
  fontSize = 'h2',
}: TimeSlotProps) => {
  const labelOf = (code: string | number) =>
    bookingTypesData.find((type) => type.code === code)?.label;
  const types = bookingTypes.map(labelOf).filter(Boolean).join(', ');
  const period = `${startTime} - ${endTime}`;
  return (
    <View style={styles.tile}>
      <PressArea
        accessibilityLabel={[period, types].filter(Boolean).join(', ')}
        onPress={onPress}
        style={styles.content}
      >
        <View style={styles.times}>
          <Time label={get('START_TIME')} time={startTime} tag={fontSize} />
          <Time label={get('END_TIME')} time={endTime} tag={fontSize} />
        </View>
        <Text style={styles.label}>
          {`${get('BOOKING_TYPES')}: `}
          <Text style={styles.types}>{types}</Text>
        </Text>
      </PressArea>
      <PressArea
        accessibilityLabel={`${get('REMOVE')} ${period}`}
        hitSlop={8}
        onPress={onPressDelete}
        style={styles.remove}
      >
        <Icon name="remove" size={20} color={theme.colors.white} />
      </PressArea>
    </View>
  );
};

const { colors, fonts } = theme;

type SlotType = { code: string; label: string };

/** The booking types that the interpreter can select for the hours in a weekly schedule. */
export const slotTypes = (): SlotType[] => [
  { code: 'all', label: 'All' },
  { code: 'phone', label: get('TELEPHONE') },
  { code: 'physical', label: get('PHYSICAL') },
  { code: 'video', label: get('JITSI') },
  { code: 'video_skype', label: get('OTHER_VIDEO_PLATFORMS') },
  { code: 'video_physical', label: get('VIDEO_PHYSICAL') },
  { code: 'convey', label: get('B_TYPE_CONVEY') },
];

export type DayName = keyof Week;
export type Slot = Week[DayName]['day_schedule'][number];

/** The hours that are being edited. `index` is their position on the day; new ones have none. */
export type Draft = { day: DayName; index?: number; start: string; end: string; types: string[] };

const MAX_SLOTS = 3;

/** Start and end in minutes. An end that isn't after the start is on the next day. */
const minutesOfSlot = (start: string, end: string) => {
  const from = minutesOf(start);
  return { from, until: from + (minutesBetween(start, end) || 24 * 60) };
};

export const overlapsOtherSlot = (slots: Slot[], draft: Draft) => {
  const { from, until } = minutesOfSlot(draft.start, draft.end);
  return slots.some(({ start_time, end_time }, index) => {
    const other = minutesOfSlot(start_time, end_time);
    return index !== draft.index && from < other.until && other.from < until;
  });
};

/** The day's hours with the draft. If it has an `index`, it replaces the hours at that position. */
export const withDraft = (slots: Slot[], { start, end, types, index }: Draft): Slot[] => {
  const slot = { start_time: start, end_time: end, booking_types: types };
  return index === undefined
    ? [...slots, slot]
    : slots.map((each, at) => (at === index ? slot : each));
};

const styles = StyleSheet.create({
  day: {
    gap: 10,
    paddingHorizontal: 20,
    paddingVertical: 8,
    borderBottomWidth: 1,
    borderColor: theme.borderColors.light,
  },
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 44 },
  box: { flex: 1, minHeight: 44, gap: 14 },
  name: { color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  add: {
    width: 34,
    height: 34,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    backgroundColor: theme.colors.primary,
  },
  tile: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: 12,
    borderRadius: 12,
    backgroundColor: colors.lightGrey,
  },
  content: { flex: 1, gap: 8 },
  times: { flexDirection: 'row', flexWrap: 'wrap', columnGap: 24, rowGap: 8 },
  time: { gap: 2 },
  clock: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  label: { color: colors.darkGray },
  value: { color: colors.dusky, fontFamily: fonts.bold },
  types: { color: colors.dusky, fontFamily: fonts.medium },
  remove: {
    width: 30,
    height: 30,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    backgroundColor: colors.danger,
  },
});
