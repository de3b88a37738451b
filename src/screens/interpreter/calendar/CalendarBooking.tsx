import { useEffect, useEffectEvent, useMemo, useState, type ComponentProps } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  BarButton,
  BusySpinner,
  DayCalendar,
  MonthlyCalendar,
  PartFailure,
  SceneFrame,
  useToday,
  ViewTabs,
  WeeklyCalendar,
} from '@/components';
import type { ActionType } from '@/core/actionTypes';
import { askFirst } from '@/core/askFirst';
import { Config } from '@/core/config';
import { CalendarEventType } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { BookingCache } from '@/core/storage';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { askCalendarAccess } from '@/platform/calendar';
import type { Booking } from '@/store/bookings/records';
import { calendar, type CalendarItem, type DayMap, calendarLoadActions } from '@/store/calendar';
import { DeviceCalendarService } from '@/store/calendar/device';
import { useActions, useStore } from '@/store/kit/useStore';
import { useUnavailableTimes } from '../availability/periods';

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
      month={{
        sync,
        syncWithNativeCalender: toggle,
        unsyncNativCalender: toggle,
        addUnavailableTime: add,
      }}
    />
  );
}

const onlyAvailable = (events: DayMap): DayMap =>
  Object.fromEntries(
    Object.entries(events)
      .map(([day, items]) => [
        day,
        items.filter(({ eventType }) => eventType === CalendarEventType.avilableTime),
      ])
      .filter(([, items]) => items.length > 0),
  );

const openSchedules = () => Router.open('availabletime');

/** Shows only the times at which the weekly schedules make the interpreter available. */
export function AvailabilityCalendar() {
  const events = useStore((state) => state.calendar.calendarEvents);
  return (
    <CalendarFrame
      events={useMemo(() => onlyAvailable(events), [events])}
      onPressEntry={openSchedules}
      month={{ showButtons: false }}
    />
  );
}

const views = ['MONTH', 'WEEK', 'DAY'];

/**
 * The requests that the calendar needs. If one of them fails, the calendar shows an error: without
 * the missing data, a busy day could look free.
 */
const requiredLoads: ActionType[] = [...calendarLoadActions, 'BOOKING_GET_ALL_MY_BOOKINGS'];

type Month = ComponentProps<typeof MonthlyCalendar>;

type Props = {
  events: DayMap;
  onPressEntry: (item: CalendarItem) => void;
  /** Additional props for the month view. */
  month?: Partial<Month>;
};

/**
 * A calendar with a month, a week and a day view, which share the selected day. After midnight, the
 * new day is selected.
 */
function CalendarFrame({ events, onPressEntry, month }: Props) {
  const [tab, setTab] = useState(0);
  const today = useToday();
  const [selection, setSelection] = useState({ day: today, madeOn: today });
  const { reloadCalendar } = useActions(calendar);
  const isIncomplete = useStore(({ loads: { failed } }) =>
    requiredLoads.some((type) => type in failed),
  );
  const markedDates = useMemo(
    () => Object.fromEntries(Object.keys(events).map((day) => [day, { marked: true }])),
    [events],
  );
  const showTab = (index: number) => {
    CrashReporter.logScreenWithAction(`Open Calendar Tab: ${index}`);
    setTab(index);
  };
  const shared = {
    date: selection.madeOn === today ? selection.day : today,
    events,
    callbackDateChanged: (day: string) => setSelection({ day, madeOn: today }),
    callbackSelectedEvent: onPressEntry as Month['callbackSelectedEvent'],
  };

  return (
    <SceneFrame
      renderRightBarButtonItem={() => (
        <BarButton icon="refresh" label="REFRESH" onPress={reloadCalendar} />
      )}
    >
      <ViewTabs titles={views} selectedIndex={tab} onSelect={showTab} />
      {isIncomplete && (
        <View style={styles.failure}>
          <PartFailure onRetry={reloadCalendar} />
        </View>
      )}
      {tab === 2 ? (
        <DayCalendar key={today} {...shared} />
      ) : (
        <ScrollView key={`${today} ${tab}`} contentContainerStyle={styles.column}>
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

const cache = new BookingCache();

const hasCalendarAccess = async () =>
  Config.NATIVE_CALENDAR !== 'false' &&
  (await DeviceCalendarService.checkAuthStatus().catch(() => false));

/** The switch that copies bookings into the device's calendar. */
function useDeviceCalendar() {
  const { setNativeAuthStatus, syncWithNativeCalendar, removeAllBookingsInNativeCalendar } =
    useActions(calendar);
  const [sync, setSync] = useState(false);

  const copy = () => {
    cache.setCalenderSync(true);
    syncWithNativeCalendar((isDone) => {
      setSync(true);
      if (!isDone) showAlert(get('APP_NAME'), get('CALENDAR_COPY_FAILED'));
    });
  };
  /**
   * Requests access to the device's calendar if there is none. If the user grants it, copying
   * starts.
   */
  const askForAccess = async () => {
    if (Config.NATIVE_CALENDAR === 'false' || (await hasCalendarAccess())) return;
    const isGranted = await askCalendarAccess().catch(() => false);
    setNativeAuthStatus(isGranted);
    if (!isGranted) return;
    copy();
  };
  const start = useEffectEvent(() => {
    void askForAccess();
    void cache.getCalenderSync().then((stored) => setSync(stored === true));
  });
  useEffect(() => start(), []);

  const switchOn = async () => {
    if (!(await hasCalendarAccess()))
      return showAlert(get('APP_NAME'), get('CALENDAR_NOT_REACHED'));
    copy();
  };
  const switchOff = () => removeAllBookingsInNativeCalendar(() => setSync(false));

  const toggle = () =>
    askFirst(
      get(sync ? 'UNSYNC_CALENDER_WARNING' : 'SYNC_CALENDER_WARNING'),
      () => void (sync ? switchOff() : switchOn()),
      { yes: get('CONFIRM'), no: get('CANCEL') },
    );

  return { sync, toggle };
}

const styles = StyleSheet.create({
  column: { flexGrow: 1 },
  failure: { paddingHorizontal: 20 },
});
