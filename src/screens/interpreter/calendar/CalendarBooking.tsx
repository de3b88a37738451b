import { useEffect, useEffectEvent, useMemo, useState, type ComponentProps } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  BarButton,
  BusySpinner,
  centeredFrame,
  DayCalendar,
  MonthlyCalendar,
  PartFailure,
  SceneFrame,
  useLoadOnReturn,
  useToday,
  ViewTabs,
  WeeklyCalendar,
} from '@/components';
import type { ActionType } from '@/core/actionTypes';
import { CalendarEventType } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import type { Booking } from '@/store/bookings/records';
import { availableTime } from '@/store/availableTime';
import { calendar, type CalendarItem, type DayMap, calendarLoadActions } from '@/store/calendar';
import { useActions, useStore } from '@/store/kit/useStore';
import { unavailableTime } from '@/store/unavailableTime';
import { useUnavailableTimes } from '../availability/useUnavailableTimes';
import { useDeviceCalendar } from './useDeviceCalendar';

/** The interpreter's calendar: bookings, available and unavailable times. */
export function CalendarBooking() {
  const events = useStore((state) => state.calendar.calendarEvents);
  const { showHistoricToCalendar, getCalendarEvents } = useActions(calendar);
  const { sync, toggle } = useDeviceCalendar();
  const { add, edit } = useUnavailableTimes();
  const start = useEffectEvent(() => {
    showHistoricToCalendar();
    getCalendarEvents();
  });
  useEffect(() => start(), []);

  const open = ({ event, eventType }: CalendarItem) => {
    if (eventType === CalendarEventType.unavilableTime) return edit(event as never);
    if (eventType === CalendarEventType.avilableTime) return Router.open('availabletime');
    CrashReporter.logScreenWithAction(`Open Booking Details - ${event.id}`);
    Router.open('bookingDetails', { booking: event as Booking });
  };

  return (
    <CalendarFrame
      events={events}
      onPressEntry={open}
      monthProps={{
        sync,
        syncWithNativeCalender: toggle,
        unsyncNativCalender: toggle,
        addUnavailableTime: add,
      }}
    />
  );
}

const isAvailableTime = ({ eventType }: CalendarItem) =>
  eventType === CalendarEventType.avilableTime;

const onlyAvailable = (events: DayMap): DayMap =>
  Object.fromEntries(
    Object.entries(events)
      .map(([day, items]) => [day, items.filter(isAvailableTime)])
      .filter(([, items]) => items.length > 0),
  );

const openSchedules = () => Router.open('availabletime');

/** Shows only the times of the interpreter's weekly schedules. */
export function AvailabilityCalendar() {
  const events = useStore((state) => state.calendar.calendarEvents);
  return (
    <CalendarFrame
      events={useMemo(() => onlyAvailable(events), [events])}
      onPressEntry={openSchedules}
      monthProps={{ showButtons: false }}
    />
  );
}

const views = ['MONTH', 'WEEK', 'DAY'];

/** If one of these requests fails, the calendar shows an error: busy days could look free. */
const requiredLoads: ActionType[] = [...calendarLoadActions, 'BOOKING_GET_ALL_MY_BOOKINGS'];

type MonthProps = ComponentProps<typeof MonthlyCalendar>;

type Props = {
  events: DayMap;
  onPressEntry: (item: CalendarItem) => void;
  monthProps?: Partial<MonthProps>;
};

/**
 * The month, week and day views share the selected day. After midnight, they select the new day.
 */
function CalendarFrame({ events, onPressEntry, monthProps }: Props) {
  const [tab, setTab] = useState(0);
  const today = useToday();
  const [selection, setSelection] = useState({ day: today, selectedOn: today });
  const { reloadCalendar } = useActions(calendar);
  const { getUnavailableTime } = useActions(unavailableTime);
  const { getAvailableTime } = useActions(availableTime);
  useLoadOnReturn(() => {
    getUnavailableTime();
    getAvailableTime();
  });
  const isIncomplete = useStore(({ loads: { failed } }) =>
    requiredLoads.some((type) => type in failed),
  );
  const markedDates = useMemo(
    () => Object.fromEntries(Object.keys(events).map((day) => [day, { marked: true }])),
    [events],
  );
  const toggleTab = (index: number) => {
    CrashReporter.logScreenWithAction(`Open Calendar Tab: ${index}`);
    setTab(index);
  };
  const viewProps = {
    date: selection.selectedOn === today ? selection.day : today,
    events,
    callbackDateChanged: (day: string) => setSelection({ day, selectedOn: today }),
    callbackSelectedEvent: onPressEntry as MonthProps['callbackSelectedEvent'],
  };

  return (
    <SceneFrame
      renderRightBarButtonItem={() => (
        <BarButton icon="refresh" label="REFRESH" onPress={reloadCalendar} />
      )}
    >
      <ViewTabs titles={views} selectedIndex={tab} onSelect={toggleTab} />
      {isIncomplete && (
        <View style={styles.failure}>
          <PartFailure onRetry={reloadCalendar} />
        </View>
      )}
      {tab === 2 ? (
        <DayCalendar key={today} {...viewProps} />
      ) : (
        <ScrollView key={`${today} ${tab}`} contentContainerStyle={styles.column}>
          {tab === 0 ? (
            <MonthlyCalendar {...viewProps} {...monthProps} markedDates={markedDates} />
          ) : (
            <WeeklyCalendar {...viewProps} />
          )}
        </ScrollView>
      )}
      <BusySpinner when={(state) => state.calendar.loading || state.unavailableTime.loading} />
    </SceneFrame>
  );
}

const styles = StyleSheet.create({
  column: { ...centeredFrame, flexGrow: 1 },
  failure: { paddingHorizontal: 20 },
});
