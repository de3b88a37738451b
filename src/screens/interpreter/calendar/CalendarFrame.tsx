import { useMemo, useState, type ComponentProps } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import {
  BusySpinner,
  SceneFrame,
  DayCalendar,
  Icon,
  MonthlyCalendar,
  PressArea,
  ViewTabs,
  WeeklyCalendar,
} from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import { dayjs } from '@/core/dates';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { calendar, type CalendarItem, type DayMap } from '@/store/calendar';
import { useActions } from '@/store/kit/useStore';

const views = ['MONTH', 'WEEK', 'DAY'];

type Month = ComponentProps<typeof MonthlyCalendar>;

type Props = {
  events: DayMap;
  onPressEntry: (item: CalendarItem) => void;
  /** What only the month has. */
  month?: Partial<Month>;
};

/** A calendar by months, weeks and days; a week that was turned to is where the others go on. */
export function CalendarFrame({ events, onPressEntry, month }: Props) {
  const [tab, setTab] = useState(0);
  const [date, setDate] = useState(() => dayjs().format('YYYY-MM-DD'));
  const { reloadCalendar } = useActions(calendar);
  const markedDates = useMemo(
    () => Object.fromEntries(Object.keys(events).map((day) => [day, { marked: true }])),
    [events],
  );
  const toggleTab = (next: number) => {
    CrashReporter.logScreenWithAction(`Open Calendar Tab: ${next}`);
    setTab(next);
  };
  const shared = {
    date,
    events,
    callbackDateChanged: setDate,
    callbackSelectedEvent: onPressEntry as Month['callbackSelectedEvent'],
  };

  return (
    <SceneFrame
      renderRightBarButtonItem={() => (
        <PressArea
          accessibilityLabel={get('REFRESH')}
          onPress={reloadCalendar}
          style={styles.refresh}
        >
          <Icon name="md-refresh" size={24} color={theme.colors.white} />
        </PressArea>
      )}
    >
      <ViewTabs names={views} shown={tab} onShow={toggleTab} />
      {tab === 2 ? (
        <DayCalendar {...shared} />
      ) : (
        <ScrollView key={tab} contentContainerStyle={styles.column}>
          {tab === 0 ? (
            <MonthlyCalendar {...shared} {...month} markedDates={markedDates} />
          ) : (
            <WeeklyCalendar {...shared} />
          )}
        </ScrollView>
      )}
      <BusySpinner when={(state) => state.calendar.loading || state.unavailableTime.loading} />
    </SceneFrame>
  );
}

const styles = StyleSheet.create({
  refresh: { flex: 1, alignSelf: 'stretch', alignItems: 'center', justifyContent: 'center' },
  column: { flexGrow: 1 },
});
