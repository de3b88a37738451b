import { StyleSheet, View } from 'react-native';
import { CheckBox, Icon, PressArea } from '@/components';
import { withoutSeconds } from '@/core/clockTimes';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Week } from '@/store/availableTime';
import { MOST_SLOTS, type DayName } from './slots';
import { TimeSlot } from './TimeSlot';
import { slotTypes } from './slotTypes';

type Props = {
  name: DayName;
  day: Week[DayName];
  onToggle: () => void;
  onAdd: () => void;
  onEdit: (place: number) => void;
  onRemove: (place: number) => void;
};

/** A weekday of a schedule, with its hours while it is part of it. */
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
        {active && slots.length < MOST_SLOTS && (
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
        slots.map(({ start_time, end_time, booking_types }, place) => (
          <TimeSlot
            key={`${start_time} ${place}`}
            startTime={withoutSeconds(start_time)}
            endTime={withoutSeconds(end_time)}
            bookingTypes={booking_types}
            bookingTypesData={slotTypes()}
            onPress={() => onEdit(place)}
            onPressDelete={() => onRemove(place)}
          />
        ))}
    </View>
  );
};

const styles = StyleSheet.create({
  day: {
    gap: 10,
    paddingHorizontal: 16,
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
});
