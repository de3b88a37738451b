import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { dayjs, type Dayjs } from '@/core/dates';
import { EventBus } from '@/core/eventBus';
import { startTimer } from '@/platform/timer';
import { Text } from './Text';

type Moment = Date | Dayjs | string | number;

type Props = {
  fromDate: Moment;
  toDate: Moment;
  /** The booking that is waited for. The end of another booking's wait is ignored. */
  bookingId?: number;
  onReachEnd?: () => void;
  containerStyle?: StyleProp<ViewStyle>;
  /** The shadow of the box on Android. */
  containerElevation?: number;
  timerStyle?: StyleProp<TextStyle>;
};

const SECOND = 1000;

/** Minutes and seconds; whole hours aren't shown. */
export const remainingText = (milliseconds: number) => {
  const seconds = Math.max(0, Math.floor(milliseconds / SECOND));
  return [Math.floor(seconds / 60) % 60, seconds % 60]
    .map((value) => String(value).padStart(2, '0'))
    .join(':');
};

/** Counts down from one moment to another, and tells the app when it gets there. */
export const Counter = ({
  fromDate,
  toDate,
  bookingId,
  onReachEnd,
  containerStyle,
  containerElevation,
  timerStyle,
}: Props) => {
  const [start] = useState(() => dayjs(toDate).diff(fromDate));
  const [time, setTime] = useState(start);
  const reachEnd = useEffectEvent(() => onReachEnd?.());

  useEffect(() => {
    let left = start;
    const stop = () => {
      stopTimer();
      setTime(0);
    };
    const stopTimer = startTimer(SECOND, () => {
      left -= SECOND;
      if (left > 0) return setTime(left);
      stop();
      EventBus.emit('CounterReachedToEnd', true);
      reachEnd();
    });
    const stopHearing = EventBus.on('turnOffCounter', (id: unknown) => {
      if (typeof id !== 'number' || bookingId === undefined || id === bookingId) stop();
    });
    return () => {
      stopTimer();
      stopHearing();
    };
  }, [start, bookingId]);

  return (
    <View style={[{ elevation: containerElevation }, containerStyle]}>
      <Text role="timer" fontSize={StyleSheet.flatten(timerStyle)?.fontSize} style={timerStyle}>
        {` ${remainingText(time)} `}
      </Text>
    </View>
  );
};
