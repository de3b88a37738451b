import { useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react';
import {
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
  type ScrollViewInstance,
} from 'react-native';
import { CalendarEventType } from '@/core/constants';
import { dayjs, type Dayjs } from '@/core/dates';
import { moderateScale } from '@/core/scaling';
import { handleAccesability } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { PressArea } from '../basics/PressArea';
import { Text, useFontSizes, useIsShortScreen } from '../basics/Text';
import {
  DAY_FORMAT,
  timedEvent,
  type CalendarItem,
  type CalendarProps,
  type TimedEvent,
} from './entries';
import { PeriodHeader, useDateLanguage } from './period';
import { minuteOf, layoutOverlappingEvents, type EventLayout } from './layoutOverlappingEvents';

/** The user can go this many days back and forward from the first day shown. */
const DAYS_EACH_WAY = 30;
const pages = Array.from({ length: 2 * DAYS_EACH_WAY + 1 }, (_, page) => page);

const hoursWidth = moderateScale(50);

/** One day with its hours. Swipes and arrows lead to the days before and after. */
export const DayCalendar = ({ date, events, callbackSelectedEvent }: CalendarProps<TimedEvent>) => {
  const language = useDateLanguage();
  const scale = useHourScale();
  const isShortScreen = useIsShortScreen();
  const window = useWindowDimensions();
  const [firstDay] = useState(() => dayjs(date || undefined).startOf('day'));
  const { page, setPage, width, setWidth, scroller } = usePager(
    DAYS_EACH_WAY,
    window.width - hoursWidth,
  );
  const hoursScroller = useRef<ScrollViewInstance>(null);

  const dayOf = (index: number) => firstDay.add(index - DAYS_EACH_WAY, 'day');
  const itemsOf = (index: number) => events[dayOf(index).format(DAY_FORMAT)] ?? [];
  const titleOf = (index: number) => dayOf(index).locale(language).format('DD MMMM YYYY');

  const firstEvent = firstEventMinute(dayOf(page), itemsOf(page));
  const scrollToHourBefore = (minute: number, animated: boolean) =>
    hoursScroller.current?.scrollTo({ y: Math.max(0, minute - 60) * scale.minute, animated });

  // Scroll to the first event of the day. On a day without events, keep the scroll position.
  const showFirstEvent = useEffectEvent(
    () => firstEvent !== undefined && scrollToHourBefore(firstEvent, true),
  );
  useEffect(() => void showFirstEvent(), [page, firstEvent]);

  return (
    <View style={styles.calendar}>
      <PeriodHeader
        tag="h3"
        title={titleOf(page)}
        previous={titleOf(page - 1)}
        next={titleOf(page + 1)}
        canStep={(by) => page + by in pages}
        onStep={(by) => setPage(page + by)}
        style={!isShortScreen && styles.header}
      />
      <ScrollView
        ref={hoursScroller}
        onContentSizeChange={() => scrollToHourBefore(firstEvent ?? 9 * 60, false)}
      >
        <View style={styles.row}>
          <View style={styles.hours}>
            {HOURS.map((hour) => (
              <Text
                key={hour}
                tag="h5"
                style={[styles.hour, { height: 60 * scale.minute, lineHeight: scale.line }]}
              >
                {`${String(hour).padStart(2, '0')}:00`}
              </Text>
            ))}
          </View>
          <View
            style={[styles.days, { marginTop: scale.line / 2 }]}
            onLayout={(event) => setWidth(event.nativeEvent.layout.width)}
          >
            <ScrollView
              // Remount when the width changes: `contentOffset` only applies to a new ScrollView.
              key={width}
              {...scroller}
              horizontal
              pagingEnabled
              showsHorizontalScrollIndicator={false}
            >
              {pages.map((each) => (
                <View key={each} style={{ width }}>
                  {Math.abs(each - page) <= 1 && (
                    <DayPage
                      day={dayOf(each)}
                      items={itemsOf(each)}
                      scale={scale}
                      isShown={each === page}
                      onPress={callbackSelectedEvent}
                    />
                  )}
                </View>
              ))}
            </ScrollView>
          </View>
        </View>
      </ScrollView>
    </View>
  );
};

/**
 * Controls the page of a horizontal ScrollView. The page changes when the user swipes; `setPage`
 * scrolls to another one.
 */
export function usePager(firstPage: number, firstWidth: number) {
  const [page, setPage] = useState(firstPage);
  const [{ width, start }, setLayout] = useState({
    width: firstWidth,
    start: { x: firstPage * firstWidth, y: 0 },
  });
  const ref = useRef<ScrollViewInstance>(null);
  /** The page that the last scroll event has reported. Undefined after the width has changed. */
  const reportedPage = useRef<number>(undefined);

  // Scroll in a layout effect, so that no other page flashes up at first: React Native Web ignores
  // `contentOffset`.
  useLayoutEffect(() => {
    if (reportedPage.current !== page) ref.current?.scrollTo({ x: page * width, animated: false });
  }, [page, width]);

  const setWidth = (next: number) => {
    // Hidden views report a width of 0: keep the last real one.
    if (!next || next === width) return;
    reportedPage.current = undefined;
    setLayout({ width: next, start: { x: page * next, y: 0 } });
  };
  const onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    reportedPage.current = Math.round(nativeEvent.contentOffset.x / width);
    setPage(reportedPage.current);
  };

  return {
    page,
    setPage,
    width,
    setWidth,
    scroller: { ref, contentOffset: start, onScroll, scrollEventThrottle: 16 },
  };
}

/** The events that start on this day. */
const eventsOn = (day: Dayjs, items: CalendarItem[]) =>
  items.map(timedEvent).filter(({ start }) => start.isSame(day, 'day'));

/**
 * The minute to scroll to: the start of the day's first event. Available times are ignored if there
 * are other events. Otherwise, a day with jobs in the afternoon would look free.
 */
function firstEventMinute(day: Dayjs, items: CalendarItem[]): number | undefined {
  const events = eventsOn(day, items);
  const busy = events.filter(({ eventType }) => eventType !== CalendarEventType.avilableTime);
  const starts = (busy.length ? busy : events).map(({ start }) => minuteOf(start));
  return starts.length ? Math.min(...starts) : undefined;
}

type Props = {
  day: Dayjs;
  items: CalendarItem[];
  scale: HourScale;
  /**
   * Whether this is the current page. The days before and after it are rendered for the next swipe,
   * but hidden from the keyboard and screen readers.
   */
  isShown: boolean;
  onPress?: (event: TimedEvent) => void;
};

const HOURS = Array.from({ length: 24 }, (_, hour) => hour);

const DayPage = ({ day, items, scale, isShown, onPress }: Props) => {
  const { minute, line, padding } = scale;
  return (
    <View aria-hidden={!isShown} style={{ height: 24 * 60 * minute }}>
      {HOURS.map((hour) => (
        <View key={hour} style={[styles.line, { top: hour * 60 * minute }]} />
      ))}
      {layoutOverlappingEvents(eventsOn(day, items), (line + 2 * padding) / minute).map((block) => (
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

type EventBlockProps = {
  block: EventLayout;
  scale: HourScale;
  isReachable: boolean;
  onPress: () => void;
};

const EventBlock = ({ block, scale, isReachable, onPress }: EventBlockProps) => {
  const { timed, from, to, left, width } = block;
  const { title, summary, start, end } = timed;
  const { minute, line, padding } = scale;
  const height = (to - from) * minute;
  const lines = Math.max(1, Math.floor((height - 2 * padding) / line));
  const times = `${start.format('HH:mm')} - ${end.format('HH:mm')}`;
  return (
    <View
      style={[
        styles.background,
        { top: from * minute, height, left: `${left * 100}%`, width: `${width * 100}%` },
      ]}
    >
      <PressArea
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
          style={[styles.title, { lineHeight: line }]}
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

/** A line at the current time, updated every minute. */
const NowLine = ({ scale }: { scale: HourScale }) => {
  const [minute, setMinute] = useState(() => minuteOf(dayjs()));
  useEffect(() => {
    const timer = setInterval(() => setMinute(minuteOf(dayjs())), 60_000);
    return () => clearInterval(timer);
  }, []);
  return <View style={[styles.now, { top: minute * scale.minute }]} />;
};

/**
 * The heights of a minute, of a line of text, and of the padding in an event. An hour is high
 * enough for three lines in the user's text size.
 */
type HourScale = { minute: number; line: number; padding: number };

function useHourScale(): HourScale {
  const line = useFontSizes().h5 * 1.4;
  const padding = 3;
  const hour = Math.max(moderateScale(60), 3 * line + 2 * padding + 2);
  return { minute: hour / 60, line, padding };
}

const styles = StyleSheet.create({
  calendar: { flex: 1, backgroundColor: theme.colors.white },
  header: { height: moderateScale(118) },
  row: { flexDirection: 'row' },
  hours: { width: hoursWidth },
  hour: { textAlign: 'center', color: theme.textColor.gray, fontFamily: theme.fonts.regular },
  days: { flex: 1 },
  line: {
    position: 'absolute',
    left: 0,
    right: 0,
    height: StyleSheet.hairlineWidth,
    backgroundColor: theme.borderColors.medium,
  },
  // A white layer behind the translucent event hides the hour lines.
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
  now: {
    position: 'absolute',
    left: 0,
    right: 0,
    height: StyleSheet.hairlineWidth,
    backgroundColor: theme.colors.primary,
  },
});
