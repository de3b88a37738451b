import { useRef, useState } from 'react';
import {
  FlatList,
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
  type FlatListInstance,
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

/** How many days one can turn back, and on, from the first one shown. */
const REACH = 30;
const pages = Array.from({ length: 2 * REACH + 1 }, (_, page) => page);

const hoursWidth = moderateScale(50);

/** One day on its hours, with the days around it a swipe or an arrow away. */
export const DayCalendar = ({ date, events, callbackSelectedEvent }: CalendarProps<TimedEvent>) => {
  const language = useLanguage();
  const scale = useHourScale();
  const window = useWindowDimensions();
  const [width, setWidth] = useState(window.width - hoursWidth);
  const [firstDay] = useState(() => dayjs(date).startOf('day'));
  const [page, setPage] = useState(REACH);
  const days = useRef<FlatListInstance>(null);
  const hours = useRef<ScrollViewInstance>(null);

  const dayOf = (other: number) => firstDay.add(other - REACH, 'day');
  const itemsOf = (other: number) => events[dayOf(other).format(dayKey)] ?? [];
  const titleOf = (other: number) => dayOf(other).locale(language).format('DD MMMM YYYY');

  const turnTo = (other: number) => {
    setPage(other);
    days.current?.scrollToIndex({ index: other, animated: false });
  };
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
        onStep={(by) => turnTo(page + by)}
        style={styles.header}
      />
      <ScrollView ref={hours} onContentSizeChange={openOnFirstEvent}>
        <View style={styles.row}>
          <View style={styles.hours}>
            {HOURS.map((hour) => (
              <Text key={hour} tag="h5" style={[styles.hour, { height: 60 * scale.minute }]}>
                {`${String(hour).padStart(2, '0')}:00`}
              </Text>
            ))}
          </View>
          <View style={styles.days} onLayout={(event) => setWidth(event.nativeEvent.layout.width)}>
            <FlatList
              // Other widths lay the pages anew, with the same day in front.
              key={width}
              ref={days}
              horizontal
              pagingEnabled
              showsHorizontalScrollIndicator={false}
              data={pages}
              extraData={[events, page]}
              keyExtractor={String}
              getItemLayout={(_, index) => ({ index, length: width, offset: width * index })}
              initialScrollIndex={page}
              initialNumToRender={1}
              windowSize={3}
              scrollEventThrottle={16}
              onScroll={({ nativeEvent }) =>
                setPage(Math.round(nativeEvent.contentOffset.x / width))
              }
              renderItem={({ item }) => (
                <DayPage
                  day={dayOf(item)}
                  items={itemsOf(item)}
                  scale={scale}
                  width={width}
                  isShown={item === page}
                  onPress={callbackSelectedEvent}
                />
              )}
            />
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
