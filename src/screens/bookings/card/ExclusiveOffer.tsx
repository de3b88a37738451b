import { useEffect, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, Text } from '@/components';
import { dayjs } from '@/core/dates';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Note } from './Note';

const SECOND = 1000;

type Props = {
  /** The agency's own time, wherever the phone is. */
  until?: string | null;
  /** What stands between the time that is left and the words. */
  children?: ReactNode;
};

/** Says how long a booking is offered to this interpreter alone, and when it no longer is. */
export function ExclusiveOffer({ until, children }: Props) {
  const left = useTimeLeft(until);
  const hasEnded = left !== undefined && left <= 0;
  return (
    <>
      {left !== undefined && !hasEnded && (
        <View role="timer" style={styles.timer}>
          <Icon name="timer-outline" size={moderateScale(18)} color={green} />
          <Text tag="h3" style={styles.time}>
            {clockText(left)}
          </Text>
        </View>
      )}
      {children}
      <Note
        text={get(hasEnded ? 'MULTIPLE_INTERPRETER_CAN_SEE_THIS_JOB' : 'OFFERED_BOOKING_TO_YOU')}
        background={theme.colors.lightPrimary}
      />
    </>
  );
}

/** Milliseconds, counted down once a second; nothing for an offer without an end. */
function useTimeLeft(until?: string | null) {
  const [now, setNow] = useState(Date.now);
  const end = until ? dayjs.tz(until, 'YYYY-MM-DD HH:mm:ss', 'Europe/Stockholm').valueOf() : NaN;
  const isRunning = end > now;
  useEffect(() => {
    if (!isRunning) return;
    const timer = setInterval(() => setNow(Date.now()), SECOND);
    return () => clearInterval(timer);
  }, [isRunning]);
  return Number.isNaN(end) ? undefined : end - now;
}

const clockText = (milliseconds: number) => {
  const seconds = Math.floor(milliseconds / SECOND);
  return [seconds / 3600, (seconds / 60) % 60, seconds % 60]
    .map((part) => String(Math.floor(part)).padStart(2, '0'))
    .join(':');
};

const green = '#1D6B43';

const styles = StyleSheet.create({
  timer: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    paddingVertical: 8,
    gap: 6,
    backgroundColor: '#DFF3E6',
  },
  time: { color: green, fontFamily: theme.fonts.bold, fontVariant: ['tabular-nums'] },
});
