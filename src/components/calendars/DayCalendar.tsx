import { useEffect, useEffectEvent, useRef, useState } from 'react';
import {
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
  type ScrollViewInstance,
} from 'react-native';
import { CalendarEventType } from '@/core/constants';
import { dayjs, type Dayjs } from '@/core/dates';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { centeredFrame, MAX_FRAME_WIDTH } from '../basics/centeredContent';
import { Text, useIsShortScreen } from '../basics/Text';
import { useDateLanguage } from './dateTexts';
import { DayPage, HOURS, useDayScale } from './DayPage';
import {
  DAY_FORMAT,
  eventsOn,
  type CalendarItem,
  type CalendarProps,
  type TimedEvent,
} from './entries';
import { minuteOf } from './layoutOverlappingEvents';
import { PeriodHeader } from './PeriodHeader';
import { usePager } from './usePager';

/** The calendar contains this many days before and after its initial day. */
const DAYS_EACH_WAY = 30;
const pages = Array.from({ length: 2 * DAYS_EACH_WAY + 1 }, (_, page) => page);

// Without rounding, a line of the next day could be visible at the edge.
const HOURS_WIDTH = Math.round(moderateScale(50));

export const DayCalendar = ({ date, events, callbackSelectedEvent }: CalendarProps<TimedEvent>) => {
  const language = useDateLanguage();
  const scale = useDayScale();
  const isShortScreen = useIsShortScreen();
  const window = useWindowDimensions();
  const [firstDay] = useState(() => dayjs(date || undefined).startOf('day'));
  const { page, setPage, width, setWidth, scroller } = usePager(
    DAYS_EACH_WAY,
    Math.min(window.width, MAX_FRAME_WIDTH) - HOURS_WIDTH,
  );
  const hoursScroller = useRef<ScrollViewInstance>(null);

  const dayOf = (index: number) => firstDay.add(index - DAYS_EACH_WAY, 'day');
  const itemsOf = (index: number) => events[dayOf(index).format(DAY_FORMAT)] ?? [];
  const titleOf = (index: number) => dayOf(index).locale(language).format('DD MMMM YYYY');

  const firstMinute = firstEventMinute(dayOf(page), itemsOf(page));
  const scrollToHourBefore = (minute: number, animated: boolean) =>
    hoursScroller.current?.scrollTo({ y: Math.max(0, minute - 60) * scale.minuteHeight, animated });

  // Scroll to the first event of the day. On a day without events, keep the scroll position.
  const showFirstEvent = useEffectEvent(
    () => firstMinute !== undefined && scrollToHourBefore(firstMinute, true),
  );
  useEffect(() => void showFirstEvent(), [page, firstMinute]);

  return (
    <View style={styles.calendar}>
      <PeriodHeader
        tag="h3"
        title={titleOf(page)}
        previous={titleOf(page - 1)}
        next={titleOf(page + 1)}
        canStep={(by) => page + by in pages}
        onStep={(by) => setPage(page + by)}
        style={[centeredFrame, !isShortScreen && styles.header]}
      />
      <ScrollView
        ref={hoursScroller}
        onContentSizeChange={() => scrollToHourBefore(firstMinute ?? 9 * 60, false)}
      >
        <View style={styles.row}>
          <View style={styles.hours}>
            {HOURS.map((hour) => (
              <Text
                key={hour}
                tag="h5"
                style={[
                  styles.hour,
                  { height: 60 * scale.minuteHeight, lineHeight: scale.lineHeight },
                ]}
              >
                {`${String(hour).padStart(2, '0')}:00`}
              </Text>
            ))}
          </View>
          <View
            style={[styles.days, { marginTop: scale.lineHeight / 2 }]}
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
 * The start of the day's first event. Ignores available times if there are other events: otherwise a
 * day with jobs in the afternoon would look free.
 */
function firstEventMinute(day: Dayjs, items: CalendarItem[]): number | undefined {
  const events = eventsOn(day, items);
  const busy = events.filter(({ eventType }) => eventType !== CalendarEventType.avilableTime);
  const starts = (busy.length ? busy : events).map(({ start }) => minuteOf(start));
  return starts.length ? Math.min(...starts) : undefined;
}

const styles = StyleSheet.create({
  calendar: { flex: 1, backgroundColor: theme.colors.white },
  header: { height: moderateScale(118) },
  row: { ...centeredFrame, flexDirection: 'row' },
  hours: { width: HOURS_WIDTH },
  hour: { textAlign: 'center', color: theme.textColor.gray, fontFamily: theme.fonts.regular },
  days: { flex: 1 },
});
