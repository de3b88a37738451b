import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Text } from '../basics/Text';
import { Wheel } from './Wheel';

/** A value of the wheel: a string from "00" to "09", and a number from 10. */
type Entry = string | number;

type Props = {
  onChangeValue: (hour: Entry, minute: Entry) => void;
  maxHours?: number;
  height?: number;
};

const entryOf = (value: number): Entry => (value < 10 ? `0${value}` : value);

export const Duration = ({ onChangeValue, maxHours, height }: Props) => {
  const [hour, setHour] = useState(1);
  const [minute, setMinute] = useState(0);

  const wheel = {
    textOf: (value: number) => String(entryOf(value)),
    height: height || moderateScale(150),
    itemHeight: moderateScale(50),
    size: { fontSize: moderateScale(30) },
    style: styles.wheel,
  };
  const unit = (text: string) => (
    <Text fontSize={moderateScale(11)} style={styles.unit}>
      {text}
    </Text>
  );

  return (
    <View style={styles.row}>
      <Wheel
        {...wheel}
        label={get('HOUR')}
        count={(maxHours || 23) + 1}
        index={hour}
        onStop={(value) => {
          if (value === hour) return;
          setHour(value);
          onChangeValue(entryOf(value), entryOf(minute));
        }}
      />
      {unit('tim')}
      <Wheel
        {...wheel}
        label={get('MINUTES')}
        count={60}
        index={minute}
        onStop={(value) => {
          if (value === minute) return;
          setMinute(value);
          onChangeValue(entryOf(hour), entryOf(value));
        }}
      />
      {unit('min')}
    </View>
  );
};

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center' },
  wheel: { width: moderateScale(80) },
  unit: { color: theme.textColor.gray, fontFamily: theme.fonts.regular },
});
