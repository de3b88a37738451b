import { useState } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import type { Dayjs } from '@/core/dates';
import { moderateScale } from '@/core/scaling';
import { textColor } from '@/core/sharedHelpers';
import { theme } from '@/core/theme';
import type { RootState } from '@/store';
import { Text } from '../Text';
import { useOnRef } from '../useOnRef';
import { MomentDialog } from './MomentDialog';
import { limitsOf, startOf, write, type Mode, type Value } from './moments';

export type DatePickerHandle = {
  /** Opens the picker. The field itself takes no presses: the row around it does. */
  onPressDate: () => void;
};

type Props = {
  mode: Mode;
  /** Shown as it is when it is a text. */
  date?: Value;
  /** What `onDateChange` receives; "2024-01-05", "14:05" or "2024-01-05 14:05" by mode. */
  format?: string;
  onDateChange?: (text: string) => void;
  /** Hold only for values that name a day: a bare "09:30" may be meant for any. */
  minimumDate?: Value;
  maximumDate?: Value;
  /** The language of weekdays and months, when not the user's. */
  locale?: string;
  label?: string;
  hideText?: boolean;
  /** Names an entry of the theme's text colours. */
  color?: string;
  /** Keeps the picker closed. */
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

  useOnRef(onRef, {
    onPressDate() {
      if (disabled) return;
      setOpenings(openings + 1);
      setOpen(true);
    },
  });

  const confirm = (moment: Dayjs) => {
    setOpen(false);
    onDateChange?.(write(moment, mode, format));
  };

  const text = { color: textColor(color), fontFamily: theme.fonts.regular };
  return (
    <View style={[styles.row, rowStyle]}>
      {!!label && <Text style={[styles.label, text]}>{label}</Text>}
      {!hideText && !!date && (
        <Text style={text}>{typeof date === 'string' ? date : write(date, mode, format)}</Text>
      )}
      {openings > 0 && (
        <MomentDialog
          // Every opening starts anew from the field's value.
          key={openings}
          visible={isOpen}
          mode={mode}
          start={startOf(date).locale((locale ?? language).split(/[-_]/)[0])}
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
