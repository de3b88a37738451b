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
import { calendar, type CalendarItem, type DayMap, entryLoads } from '@/store/calendar';
import { DeviceCalendarService } from '@/store/calendar/device';
import { useActions, useStore } from '@/store/kit/useStore';
import { useUnavailableTimes } from '../availability/periods';

/** All of an interpreter's time: bookings, and when they are free or away. */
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

/** On which days the weekly schedules make an interpreter available, and when. */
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

/** Without any of them, a day that looks free may not be. */
const needed: ActionType[] = [...entryLoads, 'BOOKING_GET_ALL_MY_BOOKINGS'];

type Month = ComponentProps<typeof MonthlyCalendar>;

type Props = {
  events: DayMap;
  onPressEntry: (item: CalendarItem) => void;
  /** What only the month has. */
  month?: Partial<Month>;
};

/**
 * A calendar by months, weeks and days. The views share the day that was turned to; in an app that is left
 * open overnight, that is today again.
 */
function CalendarFrame({ events, onPressEntry, month }: Props) {
  const [tab, setTab] = useState(0);
  const today = useToday();
  const [turned, turn] = useState({ on: today, to: today });
  const { reloadCalendar } = useActions(calendar);
  const isPart = useStore(({ loads: { failed } }) => needed.some((type) => type in failed));
  const markedDates = useMemo(
    () => Object.fromEntries(Object.keys(events).map((day) => [day, { marked: true }])),
    [events],
  );
  const toggleTab = (next: number) => {
    CrashReporter.logScreenWithAction(`Open Calendar Tab: ${next}`);
    setTab(next);
  };
  const shared = {
    date: turned.on === today ? turned.to : today,
    events,
    callbackDateChanged: (to: string) => turn({ on: today, to }),
    callbackSelectedEvent: onPressEntry as Month['callbackSelectedEvent'],
  };

  return (
    <SceneFrame
      renderRightBarButtonItem={() => (
        <BarButton icon="refresh" label="REFRESH" onPress={reloadCalendar} />
      )}
    >
      <ViewTabs names={views} shown={tab} onShow={toggleTab} />
      {isPart && (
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

const mayUse = async () =>
  Config.NATIVE_CALENDAR !== 'false' &&
  (await DeviceCalendarService.checkAuthStatus().catch(() => false));

/** Whether bookings are copied into the device's calendar, and the switch for it. */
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
  /** Who refuses at first is asked once more; a yes to that question switches the copying on. */
  const askForAccess = async () => {
    if (Config.NATIVE_CALENDAR === 'false' || (await mayUse())) return;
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
    if (!(await mayUse())) return showAlert(get('APP_NAME'), get('CALENDAR_NOT_REACHED'));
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
