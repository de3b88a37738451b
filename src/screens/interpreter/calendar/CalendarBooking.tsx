import { useEffect, useEffectEvent } from 'react';
import { CalendarEventType } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { calendar, type CalendarItem } from '@/store/calendar';
import { useActions, useStore } from '@/store/kit/useStore';
import { useUnavailableTimes } from '../availability/useUnavailableTimes';
import { CalendarFrame } from './CalendarFrame';
import { useDeviceCalendar } from './useDeviceCalendar';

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
    Router.open('bookingDetails', { booking: event });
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
