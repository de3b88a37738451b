import { useCallback, useEffect, useRef, useState } from 'react';
import { useField, type BottomSheetHandle } from '@/components';
import { askFirst } from '@/core/askFirst';
import { addMinutes, minutesBetween } from '@/core/clockTimes';
import { clockOf, dayjs, momentAt } from '@/core/dates';
import { formatEndSlots } from '@/core/timeSlots';
import { get } from '@/i18n';
import { DateRow, EndRow, StartRow } from '../parts/OrderRows';
import { durationUntil, withStart } from '../parts/orderTimes';
import { refreshDefaultTimes } from './defaultTimes';
import type { NewOrderForm } from './newOrder';
import { TimesSheet } from './TimesSheet';
import { useAvailability } from './useAvailability';

type Props = { form: NewOrderForm };

const MINUTES_PER_DAY = 24 * 60;
const CLOCK_INTERVAL_MS = 10_000;

const minuteNow = () => dayjs().format('YYYY-MM-DD HH:mm');

/** Returns the current date and time, and keeps the form's default times up to date. */
const useClock = (form: NewOrderForm) => {
  const [now, setNow] = useState(minuteNow);
  useEffect(() => {
    const update = () => {
      refreshDefaultTimes(form);
      setNow(minuteNow());
    };
    update();
    const timer = setInterval(update, CLOCK_INTERVAL_MS);
    return () => clearInterval(timer);
  }, [form]);
  return now;
};

/**
 * Alternative start times are as long as the booking. If its duration changes, removes them after
 * the customer has agreed.
 */
const changeTimes = (form: NewOrderForm, times: { startTime?: string; duration: number }) => {
  const { startTime, duration, time_slots } = form.get();
  // Store the day and the start as chosen values: the form moves default times forward as time
  // passes, even while the dialog is open.
  const changes = { startTime, ...times, isTimeChosen: true, isDayChosen: true };
  if (times.duration === duration || !time_slots.length) return form.set(changes);
  askFirst(
    get('CHANGE_IN_DURATION_WARNING'),
    () => form.set({ ...changes, time_slots: [], showSuggestedTimes: false }),
    { yes: get('OK'), no: get('CANCEL') },
  );
};

/**
 * The rows for date, start and end. A press on start or end first offers the times at which
 * interpreters are free.
 */
export function TimeRows({ form }: Props) {
  const isSeries = useField(form, (fields) => fields.kind === 'recurring');
  const day = useField(form, (fields) => fields.dueDate);
  const start = useField(form, (fields) => fields.startTime);
  const end = useField(form, (fields) => addMinutes(fields.duration, fields.startTime));
  const free = useAvailability(form);
  const startSheet = useRef<BottomSheetHandle>(null);
  const endSheet = useRef<BottomSheetHandle>(null);

  const now = useClock(form);
  const [today, timeNow] = now.split(' ');
  // Don't check the start of a series: the server validates its dates.
  const isToday = !isSeries && day === today;
  const isPast = !isSeries && `${day} ${start}` < now;

  const starts = isToday ? free.times.filter((slot) => slot.start >= timeNow) : free.times;
  const selectedStart = starts.find((slot) => clockOf(slot.start) === start);
  const ends = selectedStart
    ? formatEndSlots([{ start_time: selectedStart.start, end_time: selectedStart.endTime }])
    : [];

  const changeStart = useCallback(
    (time: string) => changeTimes(form, withStart(time, form.get())),
    [form],
  );
  const changeEnd = (time: string) =>
    changeTimes(form, { duration: durationUntil(time, form.get()) });
  const selectFreeEnd = useCallback(
    (time: string) => {
      // If the start and the end are the same time of day, the booking ends on the next day.
      const duration = minutesBetween(form.get().startTime, time) || MINUTES_PER_DAY;
      changeTimes(form, { duration });
    },
    [form],
  );
  const earliestStart = isToday ? momentAt(today, timeNow) : undefined;

  return (
    <>
      {!isSeries && (
        <DateRow
          form={form}
          availableDays={free.dates}
          minimum={today}
          onChange={(dueDate) => form.set({ dueDate, isDayChosen: true })}
        />
      )}
      <StartRow
        form={form}
        minimum={earliestStart}
        onChange={changeStart}
        onPress={starts.length ? () => startSheet.current?.open() : undefined}
        note={isPast ? get('CANT_CREATE_BOOKING_IN_PAST') : undefined}
        isWrong={isPast}
      />
      <EndRow
        form={form}
        onChange={changeEnd}
        onPress={ends.length ? () => endSheet.current?.open() : undefined}
      />
      <TimesSheet
        sheet={startSheet}
        form={form}
        times={starts.map((slot) => ({ time: slot.start, timeDiff: slot.timeDiff }))}
        selected={start}
        onSelect={changeStart}
      >
        <StartRow form={form} minimum={earliestStart} onChange={changeStart} />
      </TimesSheet>
      <TimesSheet
        sheet={endSheet}
        form={form}
        times={ends.map((slot) => ({ time: slot.end, timeDiff: slot.timeDiff }))}
        selected={end}
        onSelect={selectFreeEnd}
      >
        <EndRow form={form} onChange={changeEnd} />
      </TimesSheet>
    </>
  );
}
