import { useState } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import type { RootState } from '@/core/appStore';
import type { Dayjs } from '@/core/dates';
import { moderateScale } from '@/core/scaling';
import { textColor, theme } from '@/core/theme';
import { Text } from '../basics/Text';
import { useExposeHandle } from '../basics/useExposeHandle';
import { MomentDialog } from './MomentDialog';
import { formatMoment, initialMoment, limitsOf, type Mode, type DateInput } from './moments';

export type DatePickerHandle = {
  /**
   * Opens the picker. The picker itself doesn't handle presses: call this from the row around it.
   */
  onPressDate: () => void;
};

type Props = {
  mode: Mode;
  date?: DateInput;
  /**
   * The format for `onDateChange`. By default "2024-01-05", "14:05" or "2024-01-05 14:05", and
   * "26:05" for a duration.
   */
  format?: string;
  onDateChange?: (text: string) => void;
  /**
   * Ignored if `date` is a time without a date, such as "09:30", which can be meant for any day.
   */
  minimumDate?: DateInput;
  maximumDate?: DateInput;
  locale?: string;
  label?: string;
  hideText?: boolean;
  color?: string;
  disabled?: boolean;
  styles?: StyleProp<ViewStyle>;
  onRef?: (picker: DatePickerHandle) => void;
};

export const DatePicker = ({
  mode,
  date,
  format,
  onDateChange,
  minimumDate,
  maximumDate,
  locale,
  label,
  hideText,
  color,
  disabled,
  styles: rowStyle,
  onRef,
}: Props) => {
  const language = useSelector((state: RootState) => state.user.language);
  const [isOpen, setOpen] = useState(false);
  const [openings, setOpenings] = useState(0);

  useExposeHandle(onRef, {
    onPressDate() {
      if (disabled) return;
      setOpenings(openings + 1);
      setOpen(true);
    },
  });

  const confirm = (moment: Dayjs) => {
    setOpen(false);
    onDateChange?.(formatMoment(moment, mode, format));
  };

  const textStyle = { color: textColor(color), fontFamily: theme.fonts.regular };
  return (
    <View style={[styles.row, rowStyle]}>
      {!!label && <Text style={[styles.label, textStyle]}>{label}</Text>}
      {!hideText && !!date && (
        <Text style={textStyle}>
          {typeof date === 'string' ? date : formatMoment(date, mode, format)}
        </Text>
      )}
      {openings > 0 && (
        <MomentDialog
          // Remount the dialog each time it opens, so that its wheels start at the current value.
          key={openings}
          visible={isOpen}
          mode={mode}
          start={initialMoment(date, mode).locale((locale ?? language).split(/[-_]/)[0])}
          limits={limitsOf(date, mode, minimumDate, maximumDate)}
          onConfirm={confirm}
          onCancel={() => setOpen(false)}
        />
      )}
    </View>
  );
};

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'baseline', gap: 5, marginRight: moderateScale(10) },
  label: {
    alignItems: 'center',
    justifyContent: 'center',
    paddingTop: moderateScale(10),
    borderWidth: 1,
    borderColor: 'transparent',
  },
});
