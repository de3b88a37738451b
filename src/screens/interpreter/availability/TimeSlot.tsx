import { StyleSheet, View } from 'react-native';
import { Icon, PressArea, Text } from '@/components';
import { theme, type HeadingTag } from '@/core/theme';
import { get } from '@/i18n';
import type { SlotType } from './slotTypes';

type Props = {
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

/** Hours of a day, and for which booking types they are. */
export const TimeSlot = ({
  startTime,
  endTime,
  bookingTypes,
  bookingTypesData,
  onPress,
  onPressDelete,
  fontSize = 'h2',
}: Props) => {
  const labelOf = (code: string | number) =>
    bookingTypesData.find((type) => type.code === code)?.label;
  const types = bookingTypes.map(labelOf).filter(Boolean).join(', ');
  const period = `${startTime} - ${endTime}`;
  return (
    <View style={styles.tile}>
      <PressArea
        accessibilityLabel={[period, types].filter(Boolean).join(', ')}
        onPress={onPress}
        style={styles.words}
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

const styles = StyleSheet.create({
  tile: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: 12,
    borderRadius: 12,
    backgroundColor: colors.lightGrey,
  },
  words: { flex: 1, gap: 8 },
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
