import { useState } from 'react';
import { StyleSheet, View, type StyleProp, type TextStyle, type ViewStyle } from 'react-native';
import { dayjs, type Dayjs } from '@/core/dates';
import { theme } from '@/core/theme';
import { contrastFill } from '../basics/contrast';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';
import { namesIn, useDateLanguage } from './dateTexts';
import { DAY_FORMAT } from './entries';
import { PeriodHeader } from './PeriodHeader';
import { weeksOf } from './weeks';

type Marking = {
  /** Shows a dot below the number of the day. */
  marked?: boolean;
  selected?: boolean;
  customStyles?: { container?: StyleProp<ViewStyle>; text?: StyleProp<TextStyle> };
};

/** The markings of each day, by "YYYY-MM-DD". */
export type MarkedDates = Record<string, Marking>;

type Props = {
  markedDates: MarkedDates;
  /** Any date in the month to show first. By default, the current month. */
  start?: string;
  minimumDate?: Date | Dayjs | string;
  /** Returns the texts that screen readers read after the date, such as the entries of the day. */
  describe?: (day: string) => string[];
  onPressDay: (day: string) => void;
};

export const MonthGrid = ({ markedDates, start, minimumDate, describe, onPressDay }: Props) => {
  const language = useDateLanguage();
  const { months, weekdays } = namesIn(language);
  const [month, setMonth] = useState(() => dayjs(start).startOf('month'));
  const earliest = minimumDate ? dayjs(minimumDate).format(DAY_FORMAT) : '';
  const titleOf = (date: Dayjs) => `${months[date.month()]} ${date.year()}`;

  return (
    <View style={styles.calendar}>
      <PeriodHeader
        tag="h2"
        title={titleOf(month)}
        previous={titleOf(month.subtract(1, 'month'))}
        next={titleOf(month.add(1, 'month'))}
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
            const spokenDate = date.locale(language).format('dddd LL');
            return (
              <Day
                key={day}
                date={date}
                marking={markedDates[day]}
                label={[spokenDate, ...(describe?.(day) ?? [])].join(', ')}
                isInMonth={date.isSame(month, 'month')}
                disabled={day < earliest}
                onPress={() => {
                  setMonth(date.startOf('month'));
                  onPressDay(day);
                }}
              />
            );
          })}
        </View>
      ))}
    </View>
  );
};

type DayProps = {
  date: Dayjs;
  marking?: Marking;
  label: string;
  isInMonth: boolean;
  disabled: boolean;
  onPress: () => void;
};

const Day = ({ date, marking = {}, label, isInMonth, disabled, onPress }: DayProps) => {
  const { marked, selected, customStyles } = marking;
  const isToday = date.isSame(dayjs(), 'day');
  return (
    <PressArea
      aria-label={label}
      aria-selected={selected}
      aria-pressed={selected}
      disabled={disabled}
      onPress={onPress}
      style={[
        styles.day,
        selected && styles.selected,
        customStyles?.container,
        disabled && styles.disabled,
      ]}
    >
      <Text
        tag={isToday ? 'h4' : 'h5'}
        style={[
          styles.number,
          isToday && styles.today,
          !isInMonth && styles.otherMonth,
          selected && styles.selectedNumber,
          customStyles?.text,
        ]}
      >
        {date.date()}
      </Text>
      <View
        {...(marked && contrastFill)}
        style={[styles.dot, marked && styles.marked, marked && selected && styles.selectedDot]}
      />
    </PressArea>
  );
};

const styles = StyleSheet.create({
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
  disabled: { opacity: 0.35 },
  number: { color: theme.textColor.gray, fontFamily: theme.fonts.regular },
  today: { fontFamily: theme.fonts.bold },
  otherMonth: { color: theme.colors.gray },
  dot: { position: 'absolute', bottom: 5, width: 5, height: 5, borderRadius: 2.5 },
  marked: { backgroundColor: theme.colors.primary },
  selected: { borderRadius: 24, backgroundColor: theme.colors.primary },
  selectedNumber: { color: theme.colors.white },
  selectedDot: { backgroundColor: theme.colors.white },
});
