import { useEffect, useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, Text } from '@/components';
import { fromStockholm } from '@/core/dates';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Notice } from './Notice';

type Props = {
  /** The end of the exclusive offer, in Stockholm time. */
  until?: string | null;
  children?: ReactNode;
};

/**
 * Counts down the time in which only this interpreter sees the booking. Afterwards, says that
 * others see it too.
 */
export function ExclusiveOffer({ until, children }: Props) {
  const timeLeft = useTimeLeft(until);
  const hasEnded = timeLeft !== undefined && timeLeft <= 0;
  return (
    <>
      {timeLeft !== undefined && !hasEnded && (
        <View role="timer" style={styles.timer}>
          <Icon name="timer-outline" size={moderateScale(18)} color={green} />
          <Text tag="h3" style={styles.time}>
            {countdownText(timeLeft)}
          </Text>
        </View>
      )}
      {children}
      <Notice
        text={get(hasEnded ? 'MULTIPLE_INTERPRETER_CAN_SEE_THIS_JOB' : 'OFFERED_BOOKING_TO_YOU')}
        background={theme.colors.lightPrimary}
      />
    </>
  );
}

const SECOND_MS = 1000;

/** The time left in milliseconds, updated every second. `undefined` if the offer has no end. */
function useTimeLeft(until?: string | null) {
  const [now, setNow] = useState(Date.now);
  const end = until ? fromStockholm(until).toDate().getTime() : NaN;
  const isRunning = end > now;
  useEffect(() => {
    if (!isRunning) return;
    const timer = setInterval(() => setNow(Date.now()), SECOND_MS);
    return () => clearInterval(timer);
  }, [isRunning]);
  return Number.isNaN(end) ? undefined : end - now;
}

const countdownText = (milliseconds: number) => {
  const seconds = Math.floor(milliseconds / SECOND_MS);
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
