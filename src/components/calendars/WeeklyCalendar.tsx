import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { dayjs, type Dayjs } from '@/core/dates';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Icon } from '../basics/Icon';
import { FontAwesome } from '../basics/iconSets';
import { Text } from '../basics/Text';
import { useDateLanguage } from './dateTexts';
import { DayEntries } from './DayEntries';
import { DAY_FORMAT, type CalendarProps } from './entries';
import { PeriodHeader } from './PeriodHeader';
import { daysFrom, mondayOf, weekNumber } from './weeks';

const titleOf = (monday: Dayjs) => `${get('WEEK')} ${weekNumber(monday)}`;

export const WeeklyCalendar = ({
  date,
  events,
  callbackDateChanged,
  callbackSelectedEvent,
}: CalendarProps) => {
  const language = useDateLanguage();
  const [monday, setMonday] = useState(() => mondayOf(dayjs(date || undefined)));
  const step = (by: number) => {
    const next = monday.add(by * 7, 'day');
    setMonday(next);
    callbackDateChanged?.(next.format(DAY_FORMAT));
  };

  return (
    // Don't bounce: if the week fits on the screen, swipes must scroll the ScrollView around the
    // week.
    <ScrollView nestedScrollEnabled alwaysBounceVertical={false}>
      <PeriodHeader
        tag="h3"
        title={titleOf(monday)}
        previous={titleOf(monday.subtract(7, 'day'))}
        next={titleOf(monday.add(7, 'day'))}
        onStep={step}
        style={styles.header}
      />
      {daysFrom(monday).map((day) => {
        const items = events[day.format(DAY_FORMAT)] ?? [];
        const isBusy = items.length > 0;
        return (
          <View key={day.day()} style={[styles.day, isBusy && styles.busy]}>
            <View style={styles.weekday}>
              <Text
                tag="h5"
                aria-label={day.locale(language).format('dddd D MMMM')}
                style={[styles.name, isBusy && styles.nameOnBusy]}
              >
                {day.locale(language).format('ddd')}
              </Text>
              <Icon
                set={FontAwesome}
                name="circle"
                size={moderateScale(5)}
                color={theme.colors.white}
              />
            </View>
            <View style={styles.entries}>
              <DayEntries items={items} onPress={callbackSelectedEvent} />
            </View>
          </View>
        );
      })}
    </ScrollView>
  );
};

const styles = StyleSheet.create({
  header: { height: moderateScale(118) },
  day: {
    flexDirection: 'row',
    minHeight: 48,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderColor: theme.borderColors.medium,
  },
  busy: { backgroundColor: theme.colors.primary },
  weekday: {
    width: '15%',
    alignItems: 'center',
    justifyContent: 'center',
    borderRightWidth: StyleSheet.hairlineWidth,
    borderColor: theme.borderColors.medium,
  },
  name: { textAlign: 'center', color: theme.textColor.dark, fontFamily: theme.fonts.regular },
  nameOnBusy: { color: theme.colors.white },
  entries: { flex: 1 },
});
