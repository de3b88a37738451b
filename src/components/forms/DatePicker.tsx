import { useState } from 'react';
import {
  StyleSheet,
  useWindowDimensions,
  View,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import { useSelector } from 'react-redux';
import type { Dayjs } from '@/core/dates';
import { moderateScale } from '@/core/scaling';
import { textColor, theme } from '@/core/theme';
import { get } from '@/i18n';
import type { RootState } from '@/core/appStore';
import { Text, useFontSizes } from '../basics/Text';
import { useExposeHandle } from '../basics/useExposeHandle';
import { Select } from '../overlays/Select';
import {
  withParts,
  limitsOf,
  partsOf,
  initialMoment,
  valueIn,
  valuesOf,
  formatMoment,
  type Choice,
  type Limits,
  type Mode,
  type Part,
  type Value,
} from './moments';
import { Wheel } from './Wheel';

export type DatePickerHandle = {
  /**
   * Opens the picker. Call this when the row around the picker is pressed: the picker itself
   * doesn't handle presses.
   */
  onPressDate: () => void;
};

type Props = {
  mode: Mode;
  /** The current value. A string is shown unchanged. */
  date?: Value;
  /**
   * The format for `onDateChange`. By default "2024-01-05", "14:05" or "2024-01-05 14:05", and
   * "26:05" for a length of time.
   */
  format?: string;
  onDateChange?: (text: string) => void;
  /**
   * The earliest date. Ignored if the value is a time without a date, such as "09:30", which can be
   * meant for any day.
   */
  minimumDate?: Value;
  maximumDate?: Value;
  /** The language of weekdays and months. By default, the user's language. */
  locale?: string;
  label?: string;
  hideText?: boolean;
  /** A text colour of the theme. */
  color?: string;
  /** Prevents the picker from opening. */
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

  const text = { color: textColor(color), fontFamily: theme.fonts.regular };
  return (
    <View style={[styles.row, rowStyle]}>
      {!!label && <Text style={[styles.label, text]}>{label}</Text>}
      {!hideText && !!date && (
        <Text style={text}>
          {typeof date === 'string' ? date : formatMoment(date, mode, format)}
        </Text>
      )}
      {openings > 0 && (
        <MomentDialog
          // Remount the dialog each time it opens, so that it starts from the current value.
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

type MomentDialogProps = {
  visible: boolean;
  mode: Mode;
  start: Dayjs;
  limits: Limits;
  onConfirm: (moment: Dayjs) => void;
  onCancel: () => void;
};

const labels: Record<Part, string> = {
  date: 'DAY',
  month: 'MONTH',
  year: 'YEAR',
  hour: 'HOUR',
  hours: 'HOUR',
  minute: 'MINUTES',
};

/** The widths of the wheels, compared with those for hours and minutes. */
const shares: Partial<Record<Part, number>> = { date: 1.7, month: 1.3, year: 1.3 };

const MomentDialog = ({ visible, mode, start, limits, onConfirm, onCancel }: MomentDialogProps) => {
  const hasDay = partsOf[mode].includes('date');
  const { width } = useWindowDimensions();
  const sizes = useFontSizes();
  const [rested, setRested] = useState(() => withParts(start, {}, mode, limits));
  // The values of wheels that are still turning. OK saves them as well, because they are already
  // visible.
  const [turning, setTurning] = useState<Choice>({});
  const moment = withParts(rested, turning, mode, limits);

  const rest = (part: Part, value: number) => {
    setRested((before) => withParts(before, { [part]: value }, mode, limits));
    setTurning((others) => ({ ...others, [part]: undefined }));
  };

  const itemHeight = Math.max(moderateScale(36), sizes.h3 * 1.7);

  return (
    <Select
      visible={visible}
      animationType="fade"
      titleText={get(hasDay ? 'PICK_DATE' : 'PICK_TIME')}
      cancelText={get('CANCEL')}
      confirmText={get('OK')}
      callbackCancel={onCancel}
      onBack={onCancel}
      callbackConfirm={() => onConfirm(moment)}
      selectContainerStyle={{ width: Math.min(width * 0.92, hasDay ? 400 : 280) }}
      contentContainerStyle={styles.content}
      headerTitleStyle={styles.title}
      cancelTitleStyle={styles.quiet}
      confirmTitleStyle={styles.strong}
    >
      {hasDay && (
        <Text aria-live="polite" style={styles.words}>
          {moment.format(mode === 'date' ? 'dddd LL' : 'dddd LL, HH:mm')}
        </Text>
      )}
      <View style={styles.wheels}>
        {partsOf[mode].map((part) => {
          const { first, count, textOf } = valuesOf(part, moment, limits);
          return (
            <Wheel
              key={part}
              label={get(labels[part])}
              count={count}
              textOf={(row) => textOf(first + row)}
              isOffered={(row) =>
                valueIn(withParts(moment, { [part]: first + row }, mode, limits), part) ===
                first + row
              }
              index={valueIn(moment, part) - first}
              onTurn={(row) => setTurning((others) => ({ ...others, [part]: first + row }))}
              onRest={(row) => rest(part, first + row)}
              height={itemHeight * 5}
              itemHeight={itemHeight}
              size={{ tag: hasDay ? 'h4' : 'h2' }}
              style={{ flex: shares[part] ?? 1 }}
            />
          );
        })}
      </View>
    </Select>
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
  content: { alignItems: 'stretch', gap: moderateScale(10) },
  title: { color: theme.textColor.gray, fontFamily: theme.fonts.regular },
  words: { textAlign: 'center', color: theme.textColor.dark, fontFamily: theme.fonts.medium },
  wheels: { flexDirection: 'row' },
  quiet: { color: theme.textColor.gray },
  strong: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
});
