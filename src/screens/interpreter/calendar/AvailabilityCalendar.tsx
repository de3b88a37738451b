import { useMemo } from 'react';
import { CalendarEventType } from '@/core/constants';
import { Router } from '@/core/router';
import type { DayMap } from '@/store/calendar';
import { useStore } from '@/store/kit/useStore';
import { CalendarFrame } from './CalendarFrame';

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
