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
  /** What the arrows lead to, for screen readers. */
  previous: string;
  next: string;
  /** Goes one period back (-1) or forward (1). */
  onStep: (by: -1 | 1) => void;
  canStep?: (by: -1 | 1) => boolean;
  style?: StyleProp<ViewStyle>;
};

/** The month, week or day that a calendar shows, between the arrows to its neighbours. */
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

/** The weeks that a month touches, each with its seven days. */
export function weeksOf(month: Dayjs): Dayjs[][] {
  const first = mondayOf(month.startOf('month'));
  const weeks = Math.ceil((month.endOf('month').diff(first, 'day') + 1) / 7);
  return Array.from({ length: weeks }, (_, index) => daysFrom(first.add(index * 7, 'day')));
}

/** The ISO week, which belongs to the year of its Thursday. */
export function weekNumber(monday: Dayjs) {
  const thursday = monday.add(3, 'day');
  return Math.floor(thursday.diff(thursday.startOf('year'), 'day') / 7) + 1;
}

/** The user's language, by the code under which dates know it. */
export const useDateLanguage = () =>
  useSelector((state: RootState) => state.user.language.split('-')[0]);

/** Languages that count days with a point: "31. Dez.". */
const ordinal = ['ger', 'da', 'nor'];

/** Writes days as the user reads them: "Thu 31 Dec". */
export const useWriteDay = () => {
  const language = useDateLanguage();
  const short = ordinal.includes(language) ? 'ddd D. MMM' : 'ddd D MMM';
  return (moment: Dayjs, format = short) => moment.locale(language).format(format);
};

/** Changes with the date: what says "today" would else stay for as long as the app is open. */
export function useToday() {
  const [today, setToday] = useState(() => dayOf());
  useEffect(() => {
    const look = () => setToday(dayOf());
    const midnight = setTimeout(look, dayjs().endOf('day').diff() + 1000);
    // A phone's clocks stand still while it sleeps.
    const stopLooking = onForeground(look);
    return () => {
      clearTimeout(midnight);
      stopLooking();
    };
  }, [today]);
  return today;
}

type Names = {
  months: string[];
  /** Monday first. */
  weekdays: string[];
};

const list = (words: string) => words.split(' ');

/** What the month view calls months and weekdays, by the app's languages. */
const names: Record<string, Names> = {
  en: {
    months: list(
      'January February March April May June July August September October November December',
    ),
    weekdays: list('Mon Tues Wed Thur Fri Sat Sun'),
  },
  sv: {
    months: list(
      'Januari Februari Mars April Maj Juni Juli Augusti September Oktober November December',
    ),
    weekdays: list('mån tis ons tor fre lör sön'),
  },
  da: {
    months: list(
      'Januar Februar Marts April Maj Juni Juli August September Oktober November December',
    ),
    weekdays: list('Man Tir Ons Tor Fre Lør Søn'),
  },
  nor: {
    months: list(
      'Januar Februar Mars April Mai Juni Juli August September Oktober November Desember',
    ),
    weekdays: list('Man Tir Ons Tor Fre Lør Søn'),
  },
  ger: {
    months: list(
      'Januar Februar März April Mai Juni Juli August September Oktober November Dezember',
    ),
    weekdays: list('Mo Di Mi Do Fr Sa So'),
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
