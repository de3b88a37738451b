import { useState } from 'react';
import { StyleSheet, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { dayjs, type Dayjs } from '@/core/dates';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Button } from '../basics/Button';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';
import { DayEntries, DAY_FORMAT, sortByStart, labelOf, type CalendarProps } from './entries';
import { namesIn, PeriodHeader, useDateLanguage, weeksOf } from './period';

type Props = CalendarProps & {
  markedDates: MarkedDates;
  /** Shows buttons to add an unavailable time, and to sync bookings with the device's calendar. */
  showButtons?: boolean;
  /** Whether bookings are copied to the device's calendar. */
  sync?: boolean;
  addUnavailableTime?: () => void;
  syncWithNativeCalender?: () => void;
  unsyncNativCalender?: () => void;
};

/** A month with marked days. The entries of the selected day are listed below it. */
export const MonthlyCalendar = ({
  events,
  markedDates,
  showButtons = true,
  sync,
  addUnavailableTime,
  syncWithNativeCalender,
  unsyncNativCalender,
  callbackSelectedEvent,
}: Props) => {
  const [selectedDay, setSelectedDay] = useState('');
  return (
    <View>
      <MonthGrid
        markedDates={{
          ...markedDates,
          ...(selectedDay && { [selectedDay]: { ...markedDates[selectedDay], selected: true } }),
        }}
        describe={(day) => sortByStart(events[day]).map(labelOf)}
        onPressDay={setSelectedDay}
      />
      <View style={styles.below}>
        {showButtons && (
          <View style={styles.buttons}>
            <View style={styles.pair}>
              <Button
                round
                block
                noMargin
                iconPosition="center"
                color="white"
                textColor="primary"
                title={get('UNAVAILABLE_TIME')}
                onPress={addUnavailableTime}
              />
              <Button
                round
                block
                noMargin
                iconPosition="center"
                color="white"
                textColor="primary"
                title={get('AVAILABLE_TIME')}
                onPress={() => Router.open('availabletime')}
              />
            </View>
            <Button
              round
              noMargin
              color="white"
              textColor="primary"
              title={get(sync ? 'UNSYNC_CALENDER' : 'SYNC_CALENDER')}
              onPress={sync ? unsyncNativCalender : syncWithNativeCalender}
            />
          </View>
        )}
        <DayEntries items={events[selectedDay] ?? []} onPress={callbackSelectedEvent} />
      </View>
    </View>
  );
};

type Marking = {
  /** Shows a dot below the number of the day. */
  marked?: boolean;
  selected?: boolean;
  /** Styles that override the default ones. */
  customStyles?: { container?: StyleProp<ViewStyle>; text?: StyleProp<TextStyle> };
};

/** The markings of days, by "YYYY-MM-DD". */
export type MarkedDates = Record<string, Marking>;

type MonthGridProps = {
  markedDates: MarkedDates;
  /** The month of this day is shown first. Today by default. */
  start?: string;
  /** Days before this one are disabled. */
  minimumDate?: Date | Dayjs | string;
  /** Returns the texts that screen readers read after the date, such as the entries of the day. */
  describe?: (day: string) => string[];
  onPressDay: (day: string) => void;
};

/** One month with arrows to the others. Weeks start on Monday. */
export const MonthGrid = ({
  markedDates,
  start,
  minimumDate,
  describe,
  onPressDay,
}: MonthGridProps) => {
  const language = useDateLanguage();
  const [month, setMonth] = useState(() => dayjs(start).startOf('month'));
  const { months, weekdays } = namesIn(language);
  const today = dayjs().format(DAY_FORMAT);
  const earliest = minimumDate ? dayjs(minimumDate).format(DAY_FORMAT) : '';
  const titleOf = (by: number) => {
    const other = month.add(by, 'month');
    return `${months[other.month()]} ${other.year()}`;
  };

  return (
    <View style={styles.calendar}>
      <PeriodHeader
        tag="h2"
        title={titleOf(0)}
        previous={titleOf(-1)}
        next={titleOf(1)}
        canStep={(by) => month.add(by, 'month').endOf('month').format(DAY_FORMAT) >= earliest}
        onStep={(by) => setMonth(month.add(by, 'month'))}
      />
      <View style={[styles.week, styles.weekdays]} aria-hidden>
        {weekdays.map((weekday) => (
          <Text key={weekday} tag="h5" numberOfLines={1} style={styles.weekday}>
            {weekday}
          </Text>
        ))}
      </View>
      {weeksOf(month).map((week) => (
        <View key={week[0].valueOf()} style={styles.week}>
          {week.map((date) => {
            const day = date.format(DAY_FORMAT);
            const { marked, selected, customStyles } = markedDates[day] ?? {};
            const isToday = day === today;
            const isPast = day < earliest;
            return (
              <PressArea
                key={day}
                aria-label={[
                  date.locale(language).format('dddd LL'),
                  ...(describe?.(day) ?? []),
                ].join(', ')}
                aria-selected={selected}
                aria-pressed={selected}
                disabled={isPast}
                onPress={() => {
                  setMonth(date.startOf('month'));
                  onPressDay(day);
                }}
                style={[
                  styles.day,
                  selected && styles.selected,
                  customStyles?.container,
                  isPast && styles.past,
                ]}
              >
                <Text
                  tag={isToday ? 'h4' : 'h5'}
                  style={[
                    styles.number,
                    isToday && styles.today,
                    !date.isSame(month, 'month') && styles.neighbour,
                    selected && styles.onSelected,
                    customStyles?.text,
                  ]}
                >
                  {date.date()}
                </Text>
                <View
                  style={[styles.dot, marked && styles.marked, marked && selected && styles.white]}
                />
              </PressArea>
            );
          })}
        </View>
      ))}
    </View>
  );
};

const styles = StyleSheet.create({
  below: { backgroundColor: theme.colors.primary },
  buttons: {
    gap: moderateScale(10),
    paddingTop: moderateScale(10),
    paddingBottom: moderateScale(10),
    paddingHorizontal: moderateScale(20),
  },
  pair: { flexDirection: 'row', flexWrap: 'wrap', gap: moderateScale(10) },
  calendar: { paddingBottom: 6, backgroundColor: theme.colors.white },
  week: { flexDirection: 'row' },
  weekdays: { paddingBottom: 10, backgroundColor: theme.colors.light },
  weekday: {
    flex: 1,
    textAlign: 'center',
    color: theme.textColor.gray,
    fontFamily: theme.fonts.regular,
  },
  day: { flex: 1, minHeight: 48, alignItems: 'center', justifyContent: 'center' },
  past: { opacity: 0.35 },
  number: { color: theme.textColor.gray, fontFamily: theme.fonts.regular },
  today: { fontFamily: theme.fonts.bold },
  neighbour: { color: theme.colors.gray },
  dot: { position: 'absolute', bottom: 5, width: 5, height: 5, borderRadius: 2.5 },
  marked: { backgroundColor: theme.colors.primary },
  selected: { borderRadius: 24, backgroundColor: theme.colors.primary },
  onSelected: { color: theme.colors.white },
  white: { backgroundColor: theme.colors.white },
});
