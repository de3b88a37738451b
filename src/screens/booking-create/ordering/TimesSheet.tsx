import { memo, type ReactNode, type RefObject } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions } from 'react-native';
import {
  BottomSheet,
  PressArea,
  StrongButton,
  SubmitBar,
  Text,
  useField,
  type BottomSheetHandle,
} from '@/components';
import { withoutSeconds } from '@/core/clockTimes';
import { clockOf } from '@/core/dates';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { NewOrderForm } from './newOrder';

type Props = {
  sheet: RefObject<BottomSheetHandle | null>;
  form: NewOrderForm;
  times: Pick<ChipProps, 'time' | 'timeDiff'>[];
  /** The chosen start or end time, "HH:mm". */
  selected: string;
  /** Called with "HH:mm". Must be stable: the times are memoized. */
  onSelect: (time: string) => void;
  /** The row for the start or the end. Its picker also offers times that aren't in `times`. */
  children: ReactNode;
};

export function TimesSheet({ sheet, form, times, selected, onSelect, children }: Props) {
  const { height } = useWindowDimensions();
  const isComplete = useField(form, (fields) => form.missingIn(fields).length === 0);
  return (
    <BottomSheet ref={sheet} label={get('TRANSLATOR_AVAILABLITY')} height={height / 1.6}>
      {children}
      <Text tag="h3" style={styles.heading}>
        {get('TRANSLATOR_AVAILABLITY')}
      </Text>
      <ScrollView contentContainerStyle={styles.times}>
        {times.map(({ time, timeDiff }) => (
          <TimeSlotChip
            key={time}
            time={time}
            timeDiff={timeDiff}
            isActive={clockOf(time) === selected}
            onPress={onSelect}
          />
        ))}
      </ScrollView>
      <SubmitBar>
        <StrongButton
          noMargin
          title={get('DONE')}
          isReady={isComplete}
          onPress={() => {
            // Mark the missing fields: the user sees them in the form when the sheet closes.
            if (!isComplete) form.setShowsMissing(true);
            sheet.current?.close();
          }}
        />
      </SubmitBar>
    </BottomSheet>
  );
}

type ChipProps = {
  /** "HH:mm:ss". */
  time: string;
  /**
   * For a start time: how long an interpreter is free from then on. For an end time: the duration
   * of the booking.
   */
  timeDiff: string;
  isActive: boolean;
  onPress: (time: string) => void;
};

const TimeSlotChip = memo(function TimeSlotChip({ time, timeDiff, isActive, onPress }: ChipProps) {
  return (
    <PressArea
      role="radio"
      aria-checked={isActive}
      onPress={() => onPress(clockOf(time))}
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
  heading: { padding: 20, paddingBottom: 8, color: colors.darkGray, fontFamily: fonts.medium },
  times: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 8,
    paddingHorizontal: 20,
    paddingBottom: 12,
  },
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
