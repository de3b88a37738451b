import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { dayjs, type Dayjs } from '@/core/dates';
import { EventBus } from '@/core/eventBus';
import { startTimer } from '@/platform/timer';
import { Text } from './Text';

type Moment = Date | Dayjs | string | number;

type Props = {
  /** By default, both dates are now. */
  fromDate?: Moment;
  toDate?: Moment;
  /**
   * The booking that the user is waiting for. The counter ignores `turnOffCounter` events of other
   * bookings.
   */
  bookingId?: number;
  onReachEnd?: () => void;
  containerStyle?: StyleProp<ViewStyle>;
  containerElevation?: number;
  timerStyle?: StyleProp<TextStyle>;
};

const SECOND = 1000;

/** Formats a duration as "mm:ss". Leaves out whole hours: 65 minutes become "05:00". */
export const remainingText = (milliseconds: number) => {
  const seconds = Math.max(0, Math.floor(milliseconds / SECOND));
  return [Math.floor(seconds / 60) % 60, seconds % 60]
    .map((value) => String(value).padStart(2, '0'))
    .join(':');
};

/** Shows the time between two dates, counts it down to 0, and then emits `CounterReachedToEnd`. */
export const Counter = ({
  fromDate,
  toDate,
  bookingId,
  onReachEnd,
  containerStyle,
  containerElevation,
  timerStyle,
}: Props) => {
  const [duration] = useState(() => dayjs(toDate).diff(fromDate));
  const [time, setTime] = useState(duration);
  const reachEnd = useEffectEvent(() => onReachEnd?.());

  useEffect(() => {
    let remaining = duration;
    const stop = () => {
      stopTimer();
      setTime(0);
    };
    const stopTimer = startTimer(SECOND, () => {
      remaining -= SECOND;
      if (remaining > 0) return setTime(remaining);
      stop();
      EventBus.emit('CounterReachedToEnd', true);
      reachEnd();
    });
    const unsubscribe = EventBus.on('turnOffCounter', (id: unknown) => {
      if (typeof id !== 'number' || bookingId === undefined || id === bookingId) stop();
    });
    return () => {
      stopTimer();
      unsubscribe();
    };
  }, [duration, bookingId]);

  return (
    <View style={[{ elevation: containerElevation }, containerStyle]}>
      <Text role="timer" fontSize={StyleSheet.flatten(timerStyle)?.fontSize} style={timerStyle}>
        {` ${remainingText(time)} `}
      </Text>
    </View>
  );
};
