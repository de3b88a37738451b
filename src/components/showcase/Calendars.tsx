import { useState } from 'react';
import type { Piece } from '.';
import { DayCalendar } from '../calendars/DayCalendar';
import { MonthlyCalendar } from '../calendars/MonthlyCalendar';
import { WeeklyCalendar } from '../calendars/WeeklyCalendar';
import { calendarYear } from './calendarYear';

const events = calendarYear();
const markedDates = Object.fromEntries(Object.keys(events).map((day) => [day, { marked: true }]));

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

export default [
  { title: 'Month: press a day to see its entries', render: () => <SyncedMonth /> },
  {
    title: 'Month without its buttons, nothing in it',
    render: () => <MonthlyCalendar events={{}} markedDates={{}} showButtons={false} />,
  },
  { title: 'Week', render: () => <WeeklyCalendar events={events} /> },
  { title: 'Day', height: 700, render: () => <DayCalendar events={events} /> },
] satisfies Piece[];
