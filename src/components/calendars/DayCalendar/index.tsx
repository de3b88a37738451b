import { useRef, useState } from 'react';
import {
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
  type ScrollViewInstance,
} from 'react-native';
import { dayjs } from '@/core/dates';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { Text } from '../../Text';
import { dayKey, type CalendarProps } from '../entries';
import { PeriodHeader } from '../PeriodHeader';
import { useLanguage } from '../useLanguage';
import { DayPage, HOURS } from './DayPage';
import { minuteOf } from './sideBySide';
import { timedEvent, type TimedEvent } from './timedEvents';
import { useHourScale } from './useHourScale';
import { usePages } from './usePages';

/** How many days one can turn back, and on, from the first one shown. */
const REACH = 30;
const pages = Array.from({ length: 2 * REACH + 1 }, (_, page) => page);

const hoursWidth = moderateScale(50);

/** One day on its hours, with the days around it a swipe or an arrow away. */
export const DayCalendar = ({ date, events, callbackSelectedEvent }: CalendarProps<TimedEvent>) => {
  const language = useLanguage();
  const scale = useHourScale();
  const window = useWindowDimensions();
  const [firstDay] = useState(() => dayjs(date || undefined).startOf('day'));
  const { page, showPage, width, setWidth, scroller } = usePages(REACH, window.width - hoursWidth);
  const hours = useRef<ScrollViewInstance>(null);

  const dayOf = (other: number) => firstDay.add(other - REACH, 'day');
  const itemsOf = (other: number) => events[dayOf(other).format(dayKey)] ?? [];
  const titleOf = (other: number) => dayOf(other).locale(language).format('DD MMMM YYYY');

  const openOnFirstEvent = () => {
    const starts = itemsOf(page).map((item) => minuteOf(timedEvent(item).start));
    const first = Math.min(9 * 60, ...starts);
    hours.current?.scrollTo({ y: (first - 60) * scale.minute, animated: false });
  };

  return (
    <View style={styles.calendar}>
      <PeriodHeader
        tag="h3"
        title={titleOf(page)}
        previous={titleOf(page - 1)}
        next={titleOf(page + 1)}
        canStep={(by) => page + by in pages}
        onStep={(by) => showPage(page + by)}
        style={styles.header}
      />
      <ScrollView ref={hours} onContentSizeChange={openOnFirstEvent}>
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
              // Another width lays the pages anew, with the same day in front.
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

const styles = StyleSheet.create({
  calendar: { flex: 1, backgroundColor: theme.colors.white },
  header: { height: moderateScale(118) },
  row: { flexDirection: 'row' },
  hours: { width: hoursWidth },
  hour: { textAlign: 'center', color: theme.textColor.gray, fontFamily: theme.fonts.regular },
  days: { flex: 1 },
});
