import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { dayjs } from '@/core/dates';
import { theme } from '@/core/theme';
import { minuteOf } from './sideBySide';
import type { HourScale } from './useHourScale';

/** The line of the current time, which moves on while one looks at it. */
export const NowLine = ({ scale }: { scale: HourScale }) => {
  const [minute, setMinute] = useState(() => minuteOf(dayjs()));
  useEffect(() => {
    const timer = setInterval(() => setMinute(minuteOf(dayjs())), 60_000);
    return () => clearInterval(timer);
  }, []);
  return <View style={[styles.now, { top: minute * scale.minute }]} />;
};

const styles = StyleSheet.create({
  now: {
    position: 'absolute',
    left: 0,
    right: 0,
    height: 0.5,
    backgroundColor: theme.colors.primary,
  },
});
