import { StyleSheet, View } from 'react-native';
import { CheckBox, Icon, PressArea, Text } from '@/components';
import { withoutSeconds } from '@/core/clockTimes';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Week } from '@/store/availableTime/scheduleForm';
import { slotTypes, type DayName } from './slots';

const MAX_SLOTS = 3;

type Props = {
  name: DayName;
  day: Week[DayName];
  onToggle: () => void;
  onAdd: () => void;
  onEdit: (index: number) => void;
  onRemove: (index: number) => void;
};

/** One weekday of the form for weekly schedules. Its hours are shown while the day is ticked. */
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
  onPress: () => void;
  onPressDelete: () => void;
};

const Time = ({ label, time }: { label: string; time: string }) => (
  <View style={styles.time}>
    <Text style={styles.label}>{`${label}:`}</Text>
    <View style={styles.clock}>
      <Icon name="time-outline" size={18} color={theme.colors.primary} />
      <Text tag="h2" style={styles.value}>
        {time}
      </Text>
    </View>
  </View>
);

const TimeSlot = ({ startTime, endTime, bookingTypes, onPress, onPressDelete }: TimeSlotProps) => {
  const labelOf = (code: string | number) => slotTypes().find((type) => type.code === code)?.label;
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
          <Time label={get('START_TIME')} time={startTime} />
          <Time label={get('END_TIME')} time={endTime} />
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
