import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { Dayjs } from '@/core/dates';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Text, useFontSizes } from '../basics/Text';
import { Select } from '../overlays/Select';
import {
  partsOf,
  readPart,
  setParts,
  wheelOf,
  type Limits,
  type Mode,
  type Part,
  type PartValues,
} from './moments';
import { Wheel } from './Wheel';

type Props = {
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
  lengthHours: 'HOUR',
  minute: 'MINUTES',
};

/**
 * The relative widths of the wheels. Wheels that aren't listed, such as the one for hours, have the
 * width 1.
 */
const relativeWidths: Partial<Record<Part, number>> = { date: 1.7, month: 1.3, year: 1.3 };

export const MomentDialog = ({ visible, mode, start, limits, onConfirm, onCancel }: Props) => {
  const hasDay = partsOf[mode].includes('date');
  const { width } = useWindowDimensions();
  const sizes = useFontSizes();

  const [stoppedMoment, setStoppedMoment] = useState(() => setParts(start, {}, mode, limits));
  // The values of wheels that are still turning. They are already visible, so OK saves them as
  // well.
  const [turningParts, setTurningParts] = useState<PartValues>({});
  const moment = setParts(stoppedMoment, turningParts, mode, limits);

  const turn = (part: Part, value: number | undefined) =>
    setTurningParts((others) => ({ ...others, [part]: value }));
  const stop = (part: Part, value: number) => {
    setStoppedMoment((before) => setParts(before, { [part]: value }, mode, limits));
    turn(part, undefined);
  };
  const isOffered = (part: Part, value: number) =>
    readPart(setParts(moment, { [part]: value }, mode, limits), part) === value;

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
      cancelTitleStyle={styles.cancel}
      confirmTitleStyle={styles.confirm}
    >
      {hasDay && (
        <Text aria-live="polite" style={styles.chosenDate}>
          {moment.format(mode === 'date' ? 'dddd LL' : 'dddd LL, HH:mm')}
        </Text>
      )}
      <View style={styles.wheels}>
        {partsOf[mode].map((part) => {
          const { first, count, textOf } = wheelOf(part, moment, limits);
          return (
            <Wheel
              key={part}
              label={get(labels[part])}
              count={count}
              textOf={(row) => textOf(first + row)}
              isOffered={(row) => isOffered(part, first + row)}
              index={readPart(moment, part) - first}
              onTurn={(row) => turn(part, first + row)}
              onStop={(row) => stop(part, first + row)}
              height={itemHeight * 5}
              itemHeight={itemHeight}
              size={{ tag: hasDay ? 'h4' : 'h2' }}
              style={{ flex: relativeWidths[part] ?? 1 }}
            />
          );
        })}
      </View>
    </Select>
  );
};

const styles = StyleSheet.create({
  content: { alignItems: 'stretch', gap: moderateScale(10) },
  title: { color: theme.textColor.gray, fontFamily: theme.fonts.regular },
  chosenDate: { textAlign: 'center', color: theme.textColor.dark, fontFamily: theme.fonts.medium },
  wheels: { flexDirection: 'row' },
  cancel: { color: theme.textColor.gray },
  confirm: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
});
