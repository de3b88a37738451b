import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { dayjs, type Dayjs } from '@/core/dates';
import { moderateScale } from '@/core/scaling';
import { handleAccesability } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { contrastEdge } from '../basics/contrast';
import { PressArea } from '../basics/PressArea';
import { Text, useFontSizes } from '../basics/Text';
import { eventsOn, type CalendarItem, type TimedEvent } from './entries';
import { layoutOverlappingEvents, minuteOf, type EventLayout } from './layoutOverlappingEvents';

type Props = {
  day: Dayjs;
  items: CalendarItem[];
  scale: DayScale;
  /**
   * Whether this is the visible day. The days before and after it are rendered for the next swipe,
   * but hidden from the keyboard and screen readers.
   */
  isShown: boolean;
  onPress?: (event: TimedEvent) => void;
};

export const HOURS = Array.from({ length: 24 }, (_, hour) => hour);

export const DayPage = ({ day, items, scale, isShown, onPress }: Props) => {
  const { minuteHeight, lineHeight, padding } = scale;
  const minMinutes = (lineHeight + 2 * padding) / minuteHeight;
  return (
    <View aria-hidden={!isShown} style={{ height: 24 * 60 * minuteHeight }}>
      {HOURS.map((hour) => (
        <View key={hour} style={[styles.hourLine, { top: hour * 60 * minuteHeight }]} />
      ))}
      {layoutOverlappingEvents(eventsOn(day, items), minMinutes).map((layout) => {
        const { timedEvent, from, left } = layout;
        return (
          <EventBlock
            key={`${timedEvent.eventType} ${timedEvent.event.id} ${from} ${left}`}
            layout={layout}
            scale={scale}
            isReachable={isShown}
            onPress={() => onPress?.(timedEvent)}
          />
        );
      })}
      {day.isSame(dayjs(), 'day') && <NowLine minuteHeight={minuteHeight} />}
    </View>
  );
};

type EventBlockProps = {
  layout: EventLayout;
  scale: DayScale;
  isReachable: boolean;
  onPress: () => void;
};

const EventBlock = ({ layout, scale, isReachable, onPress }: EventBlockProps) => {
  const { timedEvent, from, to, left, width } = layout;
  const { title, summary, start, end } = timedEvent;
  const { minuteHeight, lineHeight, padding } = scale;
  const height = (to - from) * minuteHeight;
  const lines = Math.max(1, Math.floor((height - 2 * padding) / lineHeight));
  const times = `${start.format('HH:mm')} - ${end.format('HH:mm')}`;
  return (
    <View
      style={[
        styles.background,
        { top: from * minuteHeight, height, left: `${left * 100}%`, width: `${width * 100}%` },
      ]}
    >
      <PressArea
        {...contrastEdge}
        aria-label={`${handleAccesability(title)}, ${summary}, ${times}`}
        tabIndex={isReachable ? 0 : -1}
        hitSlop={{ top: 10, bottom: 10 }}
        onPress={onPress}
        style={[styles.box, { padding }]}
      >
        <Text
          tag="h5"
          numberOfLines={lines}
          ellipsizeMode="tail"
          style={[styles.title, { lineHeight }]}
        >
          {title}
          <Text tag="h6" style={styles.text}>
            {`\n${summary}${lines > 2 ? '\n' : ' '}${times}`}
          </Text>
        </Text>
      </PressArea>
    </View>
  );
};

const NowLine = ({ minuteHeight }: Pick<DayScale, 'minuteHeight'>) => {
  const [minute, setMinute] = useState(() => minuteOf(dayjs()));
  useEffect(() => {
    const timer = setInterval(() => setMinute(minuteOf(dayjs())), 60_000);
    return () => clearInterval(timer);
  }, []);
  return <View style={[styles.nowLine, { top: minute * minuteHeight }]} />;
};

type DayScale = { minuteHeight: number; lineHeight: number; padding: number };

/** An hour is high enough for three lines in the user's text size. */
export function useDayScale(): DayScale {
  const lineHeight = useFontSizes().h5 * 1.4;
  const padding = 3;
  const hourHeight = Math.max(moderateScale(60), 3 * lineHeight + 2 * padding + 2);
  return { minuteHeight: hourHeight / 60, lineHeight, padding };
}

const styles = StyleSheet.create({
  hourLine: {
    position: 'absolute',
    left: 0,
    right: 0,
    height: StyleSheet.hairlineWidth,
    backgroundColor: theme.borderColors.medium,
  },
  // Hide the hour lines behind the translucent event.
  background: {
    position: 'absolute',
    paddingRight: 2,
    paddingBottom: 1,
    backgroundColor: theme.colors.white,
  },
  box: {
    flex: 1,
    overflow: 'hidden',
    borderRadius: 3,
    backgroundColor: theme.colors.primary,
    opacity: 0.6,
  },
  title: { color: theme.textColor.light, fontFamily: theme.fonts.bold },
  text: { color: theme.textColor.light, fontFamily: theme.fonts.regular },
  nowLine: {
    position: 'absolute',
    left: 0,
    right: 0,
    height: StyleSheet.hairlineWidth,
    backgroundColor: theme.colors.primary,
  },
});
