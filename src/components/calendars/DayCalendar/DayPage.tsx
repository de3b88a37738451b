import { StyleSheet, View } from 'react-native';
import { dayjs, type Dayjs } from '@/core/dates';
import { theme } from '@/core/theme';
import type { CalendarItem } from '../entries';
import { EventBlock } from './EventBlock';
import { NowLine } from './NowLine';
import { sideBySide } from './sideBySide';
import { timedEvent, type TimedEvent } from './timedEvents';
import type { HourScale } from './useHourScale';

type Props = {
  day: Dayjs;
  items: CalendarItem[];
  scale: HourScale;
  /** Its neighbours wait beside it for the next swipe, out of reach for keys and screen readers. */
  isShown: boolean;
  onPress?: (event: TimedEvent) => void;
};

export const HOURS = Array.from({ length: 24 }, (_, hour) => hour);

export const DayPage = ({ day, items, scale, isShown, onPress }: Props) => {
  const { minute, line, padding } = scale;
  const startingHere = items.map(timedEvent).filter(({ start }) => start.isSame(day, 'day'));
  return (
    <View aria-hidden={!isShown} style={{ height: 24 * 60 * minute }}>
      {HOURS.map((hour) => (
        <View key={hour} style={[styles.line, { top: hour * 60 * minute }]} />
      ))}
      {sideBySide(startingHere, (line + 2 * padding) / minute).map((block) => (
        <EventBlock
          key={`${block.timed.eventType} ${block.timed.event.id} ${block.from} ${block.left}`}
          block={block}
          scale={scale}
          isReachable={isShown}
          onPress={() => onPress?.(block.timed)}
        />
      ))}
      {day.isSame(dayjs(), 'day') && <NowLine scale={scale} />}
    </View>
  );
};

const styles = StyleSheet.create({
  line: {
    position: 'absolute',
    left: 0,
    right: 0,
    height: 0.5,
    backgroundColor: theme.borderColors.medium,
  },
});
