import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { PressArea, Text } from '@/components';
import { withoutSeconds } from '@/core/clockTimes';
import { theme } from '@/core/theme';

type Props = {
  /** "HH:mm:ss". */
  time: string;
  /** How long somebody is free from then, or how long the booking is. */
  timeDiff: string;
  isActive: boolean;
  onPress: (time: string) => void;
};

/** A time at which a booking can begin or end, since an interpreter is free. */
export const TimeSlotChip = memo(function TimeSlotChip({
  time,
  timeDiff,
  isActive,
  onPress,
}: Props) {
  return (
    <PressArea
      role="radio"
      aria-checked={isActive}
      onPress={() => onPress(time)}
      style={[styles.chip, isActive && styles.active]}
    >
      <Text tag="h5" style={[styles.text, isActive && styles.onActive]}>
        {timeDiff}
      </Text>
      <Text tag="h3" style={[styles.text, isActive && styles.bold, isActive && styles.onActive]}>
        {withoutSeconds(time)}
      </Text>
    </PressArea>
  );
});

const { colors, fonts, textColor } = theme;

const styles = StyleSheet.create({
  chip: {
    minHeight: 48,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 8,
    borderWidth: 1,
    borderColor: colors.gray,
    alignItems: 'center',
    justifyContent: 'center',
  },
  active: { borderColor: colors.primary, backgroundColor: colors.primary },
  text: { color: textColor.dark, fontFamily: fonts.regular },
  bold: { fontFamily: fonts.bold },
  onActive: { color: colors.white },
});
