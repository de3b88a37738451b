import { StyleSheet, View, type ColorValue, type StyleProp, type ViewStyle } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Icon } from '../basics/Icon';
import { Feather, MaterialCommunityIcons, MaterialIcons } from '../basics/iconSets';
import { PointerPressable } from '../basics/PointerPressable';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';

type TimeSlot = { conflict_booking?: unknown; can_accept?: unknown; reason?: string | null };

type Props = {
  date?: string | null;
  startTime?: string | null;
  endTime?: string | null;
  /** Whether the interpreter can accept this time, and if not, the reason. */
  itemSlot?: TimeSlot | null;
  onPress?: () => void;
  onPressEdit?: () => void;
  onPressDelete?: () => void;
  isEditable?: boolean;
  isSelectable?: boolean;
  radioBorderWith?: number;
  radioBorderColor?: ColorValue;
  fontSize?: number;
  mainStyle?: StyleProp<ViewStyle>;
};

const isConflicting = (slot?: TimeSlot | null) =>
  !!slot && ((!!slot.conflict_booking && !slot.can_accept) || !!slot.reason);

const iconSize = moderateScale(16);

export const FlexibleBookingTimeSlot = ({
  date,
  startTime,
  endTime,
  itemSlot,
  onPress,
  onPressEdit,
  onPressDelete,
  isEditable = true,
  isSelectable = false,
  radioBorderWith = 1,
  radioBorderColor = theme.colors.grey,
  fontSize = theme.fontSizes.s.h2,
  mainStyle,
}: Props) => {
  const hasConflict = isConflicting(itemSlot);
  const { red, gray, dark } = theme.textColor;
  const iconColor = hasConflict ? red : dark;
  const renderText = (text?: string | null) => (
    <Text fontSize={fontSize} style={[styles.text, { color: hasConflict ? red : gray }]}>
      {text}
    </Text>
  );
  const times = (
    <>
      <View style={styles.date}>
        <Icon
          set={MaterialCommunityIcons}
          name="calendar-range"
          size={0.8 * iconSize}
          color={iconColor}
        />
        {renderText(date)}
      </View>
      <View style={styles.space} />
      <View style={styles.time}>
        <Icon set={Feather} name="clock" size={0.8 * iconSize} color={dark} />
        {renderText(startTime)}
        <Icon set={MaterialIcons} name="arrow-right-alt" size={iconSize} color={iconColor} />
        {renderText(endTime)}
      </View>
      <View style={styles.space} />
    </>
  );
  const timeRange = [startTime, endTime].filter(Boolean).join(' – ');
  const conflictText = hasConflict && (itemSlot?.reason || get('CLASHES'));
  const label = [date, timeRange, conflictText].filter(Boolean).join(', ');
  // Screen readers need to know which slot is selected. Callers only mark it by a wider border.
  const isSelected = radioBorderWith > 1;

  return (
    <PointerPressable onPress={onPress} style={[styles.row, mainStyle]}>
      {isSelectable && (
        <View
          style={[styles.mark, { borderWidth: radioBorderWith, borderColor: radioBorderColor }]}
        />
      )}
      {onPress ? (
        <PressArea
          role={isSelectable ? 'radio' : 'button'}
          aria-checked={isSelectable ? isSelected : undefined}
          accessibilityLabel={label}
          onPress={onPress}
          style={styles.slot}
        >
          {times}
        </PressArea>
      ) : (
        <View accessible accessibilityLabel={label} style={styles.slot}>
          {times}
        </View>
      )}
      {isEditable && (
        <View style={styles.buttons}>
          <IconButton name="edit" label={`${get('EDIT')}, ${label}`} onPress={onPressEdit} />
          <IconButton name="delete" label={`${get('DELETE')}, ${label}`} onPress={onPressDelete} />
        </View>
      )}
    </PointerPressable>
  );
};

type IconButtonProps = { name: string; label: string; onPress?: () => void };

const IconButton = ({ name, label, onPress }: IconButtonProps) => (
  <PressArea accessibilityLabel={label} hitSlop={4} onPress={onPress} style={styles.button}>
    <Icon set={MaterialIcons} name={name} size={iconSize} color={theme.textColor.gray} />
  </PressArea>
);

const markSize = moderateScale(12);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', minHeight: 44 },
  mark: { width: markSize, height: markSize, borderRadius: markSize / 2, marginRight: 8 },
  slot: {
    flex: 80,
    alignSelf: 'stretch',
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    alignContent: 'center',
    paddingVertical: 4,
    outlineOffset: 2,
  },
  date: { minWidth: '37.5%', flexDirection: 'row', alignItems: 'center', gap: 4, paddingRight: 8 },
  time: { flexDirection: 'row', alignItems: 'center', gap: 4 },
  // Centres the times beside the date. In a narrow row, they wrap to the next line.
  space: { flexGrow: 1 },
  text: { fontFamily: theme.fonts.regular },
  buttons: { flex: 20, minWidth: 72, flexDirection: 'row', justifyContent: 'flex-end' },
  button: { minWidth: 36, height: 44, alignItems: 'center', justifyContent: 'center' },
});
