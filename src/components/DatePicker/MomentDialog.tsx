import { useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { Dayjs } from '@/core/dates';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Select } from '../Select';
import { Text } from '../Text';
import { useFontSizes } from '../useFontSizes';
import { Wheel } from '../Wheel';
import {
  choose,
  partsOf,
  valuesOf,
  type Choice,
  type Limits,
  type Mode,
  type Part,
} from './moments';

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
  minute: 'MINUTES',
};

/** How much of the width a part takes. */
const shares: Record<Part, number> = { date: 1.7, month: 1.3, year: 1.3, hour: 1, minute: 1 };

export const MomentDialog = ({ visible, mode, start, limits, onConfirm, onCancel }: Props) => {
  const { width } = useWindowDimensions();
  const sizes = useFontSizes();
  const [rested, setRested] = useState(() => choose(start, {}, mode, limits));
  // Wheels that still turn count as well: who confirms meanwhile gets what the dialog says.
  const [turning, setTurning] = useState<Choice>({});
  const moment = choose(rested, turning, mode, limits);

  const rest = (part: Part, value: number) => {
    setRested((before) => choose(before, { [part]: value }, mode, limits));
    setTurning((others) => ({ ...others, [part]: undefined }));
  };

  const itemHeight = Math.max(moderateScale(36), sizes.h3 * 1.7);

  return (
    <Select
      visible={visible}
      animationType="fade"
      titleText={get(mode === 'time' ? 'PICK_TIME' : 'PICK_DATE')}
      cancelText={get('CANCEL')}
      confirmText={get('OK')}
      callbackCancel={onCancel}
      onBack={onCancel}
      callbackConfirm={() => onConfirm(moment)}
      selectContainerStyle={{ width: Math.min(width * 0.92, mode === 'time' ? 280 : 400) }}
      contentContainerStyle={styles.content}
      headerTitleStyle={styles.title}
      cancelTitleStyle={styles.quiet}
      confirmTitleStyle={styles.strong}
    >
      {mode !== 'time' && (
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
                choose(moment, { [part]: first + row }, mode, limits).get(part) === first + row
              }
              index={moment.get(part) - first}
              onTurn={(row) => setTurning((others) => ({ ...others, [part]: first + row }))}
              onRest={(row) => rest(part, first + row)}
              height={itemHeight * 5}
              itemHeight={itemHeight}
              size={{ tag: mode === 'time' ? 'h2' : 'h4' }}
              style={{ flex: shares[part] }}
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
  words: { textAlign: 'center', color: theme.textColor.dark, fontFamily: theme.fonts.medium },
  wheels: { flexDirection: 'row' },
  quiet: { color: theme.textColor.gray },
  strong: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
});
