import { useEffect, useEffectEvent } from 'react';
import { CalendarEventType } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { calendar, type CalendarItem } from '@/store/calendar';
import { useActions, useStore } from '@/store/kit/useStore';
import { useUnavailableTimes } from '../availability/useUnavailableTimes';
import { CalendarFrame } from './CalendarFrame';
import { useDeviceCalendar } from './useDeviceCalendar';

type Props = { title?: string; mainScene?: boolean };

/** All of an interpreter's time: bookings, and when they are free or away. */
export function CalendarBooking({ title, mainScene }: Props) {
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
      title={title}
      mainScene={mainScene}
      onMenu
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
