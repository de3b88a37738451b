/*
 * Shows the date, start and end of a booking and keeps them in step with the clock. A timer moves
 * unchosen times forward through keepUp and renews the current minute, from which the rows tell
 * whether the start has passed. Free times from useAvailability fill two sheets, one for the start
 * and one for the end; the ends on offer depend on the start that is chosen. Changes from a row or
 * its sheet go through changeStart and changeEnd.
 */
import { useEffect, useRef, useState } from 'react';
import type { BottomSheetHandle } from '@/components';
import { handleDuration } from '@/core/appHelpers';
import { dayjs } from '@/core/dates';
import { formatEndSlots } from '@/core/sharedHelpers';
import { get } from '@/i18n';
import { DayRow } from '../parts/DayRow';
import { useField } from '../parts/formRecord';
import { MomentRow } from '../parts/MomentRow';
import { clockOf, minutesBetween, momentAt } from '../parts/times';
import { useWriteDay } from '../parts/useWriteDay';
import { changeEnd, changeStart } from './changeTimes';
import { firstDayOf, keepUp, type OrderFormRecord } from './fields';
import { TimesSheet } from './TimesSheet';
import { useAvailability } from './useAvailability';

/** How often a form looks at the clock, in ms. */
const GLANCE = 10_000;

/**
 * Kept as text to the minute: setting the same string again lets React skip the render, so most
 * glances at the clock cost nothing.
 */
const minuteNow = () => dayjs().format('YYYY-MM-DD HH:mm');

/** Date, start and end. Where interpreters have told when they are free, those times come first. */
export function TimeRows({ form }: { form: OrderFormRecord }) {
  const kind = useField(form, (fields) => fields.kind);
  const day = useField(form, firstDayOf);
  const start = useField(form, (fields) => fields.selectedDueTime);
  const end = useField(form, (fields) => fields.selectedEndTime);
  const writeDay = useWriteDay();
  const free = useAvailability(form);
  const startSheet = useRef<BottomSheetHandle>(null);
  const endSheet = useRef<BottomSheetHandle>(null);

  const [moment, setMoment] = useState(minuteNow);
  useEffect(() => {
    const look = () => {
      keepUp(form);
      setMoment(minuteNow());
    };
    // Looks at once as well, since the first tick comes only after a full interval and the form
    // may already be behind.
    look();
    const timer = setInterval(look, GLANCE);
    return () => clearInterval(timer);
  }, [form]);

  const [today, now] = moment.split(' ');
  const isToday = kind !== 'recurring' && day === today;
  // Both are zero-padded "HH:mm", so comparing them as text gives their order in time.
  const isPast = isToday && start < now;
  // A slot's start has seconds and now has none. At 10:00 the slot "10:00:00" still counts,
  // because the longer text sorts after its own beginning.
  const starts = isToday ? free.times.filter((slot) => slot.start >= now) : free.times;
  // A start that matches no free slot leaves this undefined, so there are no ends to offer and the
  // end row gets no press handler for a sheet.
  const chosen = starts.find((slot) => clockOf(slot.start) === start);
  const ends = chosen
    ? formatEndSlots([{ start_time: chosen.start, end_time: chosen.endTime }])
    : [];

  const minutes = minutesBetween(start, end);
  // An end before the start belongs to the next day: 23:30 to 00:30 is 60 minutes and names the
  // following weekday. Equal times give 0 minutes, which is shown as an error.
  const isNextDay = end < start;
  const startRow = {
    mode: 'time',
    title: get('START_TIME'),
    moment: momentAt(day, start),
    minimum: isToday ? momentAt(today, now) : undefined,
    onChange: (time: string) => changeStart(form, time),
  } as const;
  // There is no minimum here, since an earlier clock time is a valid end on the next day.
  const endRow = {
    mode: 'time',
    title: get('END_TIME'),
    moment: momentAt(day, end),
    onChange: (time: string) => changeEnd(form, time),
  } as const;

  return (
    <>
      {kind !== 'recurring' && (
        <DayRow
          title={get('DATE')}
          free={free.dates}
          day={day}
          minimum={today}
          onChange={(selectedDueDate) => form.set({ selectedDueDate, isTimeChosen: true })}
        />
      )}
      <MomentRow
        {...startRow}
        onPress={starts.length ? () => startSheet.current?.open() : undefined}
        note={isPast ? get('CANT_CREATE_BOOKING_IN_PAST') : undefined}
        isWrong={isPast}
      />
      <MomentRow
        {...endRow}
        onPress={ends.length ? () => endSheet.current?.open() : undefined}
        note={
          minutes
            ? [
                handleDuration(minutes),
                isNextDay && writeDay(momentAt(day, end).add(1, 'day'), 'dddd'),
              ]
                .filter(Boolean)
                .join(', ')
            : get('INPUT_END_TIME_SAME_ERROR')
        }
        isWrong={!minutes}
      />
      <TimesSheet
        ref={startSheet}
        form={form}
        row={startRow}
        times={starts.map(({ start: time, timeDiff }) => ({ time, timeDiff }))}
        chosen={start}
      />
      <TimesSheet
        ref={endSheet}
        form={form}
        row={endRow}
        times={ends.map(({ end: time, timeDiff }) => ({ time, timeDiff }))}
        chosen={end}
      />
    </>
  );
}
