/*
 * Shows the calendars with one shared set of entries, which is built once when the module loads.
 * `SyncedMonth` and `ExcludedDays` add the state that their calendars only report on, while the
 * week and day views get the entries directly.
 */
import { useState } from 'react';
import type { Example } from '.';
import { dayjs } from '@/core/dates';
import { DayCalendar } from '../calendars/DayCalendar';
import { MonthGrid } from '../calendars/MonthGrid';
import { MonthlyCalendar } from '../calendars/MonthlyCalendar';
import { WeeklyCalendar } from '../calendars/WeeklyCalendar';
import { busyCalendar } from './busyCalendar';

/**
 * An object with days as its keys; the month, week and day examples all read this same object.
 */
const events = busyCalendar();
/**
 * Gives every day that is a key of `events` a mark, so the marks can't drift away from the
 * entries.
 */
const markedDates = Object.fromEntries(Object.keys(events).map((day) => [day, { marked: true }]));

/**
 * Stands in for the real synchronisation: the two callbacks only flip a local flag, and no device
 * calendar is touched here.
 */
function SyncedMonth() {
  const [sync, setSync] = useState(false);
  return (
    <MonthlyCalendar
      events={events}
      markedDates={markedDates}
      sync={sync}
      syncWithNativeCalender={() => setSync(true)}
      unsyncNativCalender={() => setSync(false)}
    />
  );
}

/**
 * Fixed when the module loads, so it does not move on if the app stays open past midnight.
 */
const today = dayjs();

function ExcludedDays() {
  // Starts with the day after tomorrow: on 2026-01-30 the list is `['2026-02-01']`. Pressing a day
  // removes it if it is in the list and adds it otherwise, so the strings must have the same
  // format as the days that the grid reports.
  const [days, setDays] = useState([today.add(2, 'day').format('YYYY-MM-DD')]);
  return (
    <MonthGrid
      minimumDate={today}
      markedDates={Object.fromEntries(days.map((day) => [day, { selected: true, marked: true }]))}
      onPressDay={(day) =>
        setDays(days.includes(day) ? days.filter((each) => each !== day) : [...days, day])
      }
    />
  );
}

export default [
  { title: 'Selectable days, from today on', render: () => <ExcludedDays /> },
  { title: 'Month: press a day to see its entries', render: () => <SyncedMonth /> },
  {
    title: 'Empty month without buttons',
    render: () => <MonthlyCalendar events={{}} markedDates={{}} showButtons={false} />,
  },
  { title: 'Week', render: () => <WeeklyCalendar events={events} /> },
  { title: 'Day', height: 700, render: () => <DayCalendar events={events} /> },
] satisfies Example[];
