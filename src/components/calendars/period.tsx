import { useEffect, useState } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useSelector } from 'react-redux';
import { dayjs, dayOf, type Dayjs } from '@/core/dates';
import { moderateScale } from '@/core/scaling';
import { theme, type HeadingTag } from '@/core/theme';
import { onForeground } from '@/platform/appState';
import type { RootState } from '@/core/appStore';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';

type Props = {
  tag: HeadingTag;
  title: string;
  /**
   * Titles of the previous and the next period. Screen readers read them as labels of the arrows.
   */
  previous: string;
  next: string;
  /** Goes one period back (-1) or forward (1). */
  onStep: (by: -1 | 1) => void;
  canStep?: (by: -1 | 1) => boolean;
  style?: StyleProp<ViewStyle>;
};

/**
 * The header of a calendar: its month, week or day, between arrows to the previous and the next
 * one.
 */
export const PeriodHeader = ({
  tag,
  title,
  previous,
  next,
  onStep,
  canStep = () => true,
  style,
}: Props) => {
  const arrow = (by: -1 | 1, label: string) => (
    <PressArea
      aria-label={label}
      disabled={!canStep(by)}
      onPress={() => onStep(by)}
      style={[styles.arrow, !canStep(by) && styles.ended]}
    >
      <Icon
        name={by < 0 ? 'chevron-back' : 'chevron-forward'}
        size={moderateScale(22)}
        color={theme.textColor.gray}
      />
    </PressArea>
  );
  return (
    <View style={[styles.header, style]}>
      {arrow(-1, previous)}
      <Text tag={tag} role="heading" aria-live="polite" style={styles.title}>
        {title}
      </Text>
      {arrow(1, next)}
    </View>
  );
};

export const mondayOf = (day: Dayjs) => day.startOf('day').subtract((day.day() + 6) % 7, 'day');

export const daysFrom = (monday: Dayjs) =>
  Array.from({ length: 7 }, (_, index) => monday.add(index, 'day'));

/** The weeks of a month as lists of seven days, including days of the neighbouring months. */
export function weeksOf(month: Dayjs): Dayjs[][] {
  const first = mondayOf(month.startOf('month'));
  const weeks = Math.ceil((month.endOf('month').diff(first, 'day') + 1) / 7);
  return Array.from({ length: weeks }, (_, index) => daysFrom(first.add(index * 7, 'day')));
}

/** The ISO week number. A week belongs to the year of its Thursday. */
export function weekNumber(monday: Dayjs) {
  const thursday = monday.add(3, 'day');
  return Math.floor(thursday.diff(thursday.startOf('year'), 'day') / 7) + 1;
}

/** The user's language as a locale of dayjs. */
export const useDateLanguage = () =>
  useSelector((state: RootState) => state.user.language.split('-')[0]);

/** Languages that put a point after the number of the day: "31. Dez.". */
const languagesWithPoint = ['ger', 'da', 'nor'];

/** Returns a function that formats a day in the user's language: "Thu 31 Dec". */
export const useWriteDay = () => {
  const language = useDateLanguage();
  const shortFormat = languagesWithPoint.includes(language) ? 'ddd D. MMM' : 'ddd D MMM';
  return (moment: Dayjs, format = shortFormat) => moment.locale(language).format(format);
};

/** The current date. Re-renders after midnight, in case the app stays open. */
export function useToday() {
  const [today, setToday] = useState(() => dayOf());
  useEffect(() => {
    const update = () => setToday(dayOf());
    const timer = setTimeout(update, dayjs().endOf('day').diff() + 1000);
    // Timers pause while a phone sleeps, so check again when the app returns to the foreground.
    const unsubscribe = onForeground(update);
    return () => {
      clearTimeout(timer);
      unsubscribe();
    };
  }, [today]);
  return today;
}

type Names = {
  months: string[];
  /** The names of the weekdays, starting with Monday. */
  weekdays: string[];
};

const splitWords = (words: string) => words.split(' ');

/** Names of months and weekdays for the month view, by language. */
const names: Record<string, Names> = {
  en: {
    months: splitWords(
      'January February March April May June July August September October November December',
    ),
    weekdays: splitWords('Mon Tues Wed Thur Fri Sat Sun'),
  },
  sv: {
    months: splitWords(
      'Januari Februari Mars April Maj Juni Juli Augusti September Oktober November December',
    ),
    weekdays: splitWords('mån tis ons tor fre lör sön'),
  },
  da: {
    months: splitWords(
      'Januar Februar Marts April Maj Juni Juli August September Oktober November December',
    ),
    weekdays: splitWords('Man Tir Ons Tor Fre Lør Søn'),
  },
  nor: {
    months: splitWords(
      'Januar Februar Mars April Mai Juni Juli August September Oktober November Desember',
    ),
    weekdays: splitWords('Man Tir Ons Tor Fre Lør Søn'),
  },
  ger: {
    months: splitWords(
      'Januar Februar März April Mai Juni Juli August September Oktober November Dezember',
    ),
    weekdays: splitWords('Mo Di Mi Do Fr Sa So'),
  },
};

export const namesIn = (language: string) => names[language] ?? names.sv;

const styles = StyleSheet.create({
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    backgroundColor: theme.colors.light,
  },
  arrow: { width: 56, height: 56, alignItems: 'center', justifyContent: 'center' },
  ended: { opacity: 0.3 },
  title: {
    flex: 1,
    textAlign: 'center',
    color: theme.colors.primary,
    fontFamily: theme.fonts.light,
  },
});
