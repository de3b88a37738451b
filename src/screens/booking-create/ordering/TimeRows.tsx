import { useEffect, useRef, useState } from 'react';
import { StyleSheet } from 'react-native';
import { SwitchRow, Text, useField, type BottomSheetHandle } from '@/components';
import { askFirst } from '@/core/askFirst';
import { addMinutes, minutesBetween } from '@/core/clockTimes';
import { dayjs, clockOf, momentAt } from '@/core/dates';
import { theme } from '@/core/theme';
import { formatEndSlots } from '@/core/timeSlots';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { DateRow, EndRow, StartRow } from '../parts/OrderRows';
import { durationUntil, warnIfEndBeforeStart, withStart } from '../parts/orderTimes';
import { TimeSlots } from '../parts/TimeSlots';
import { TimesSheet, useAvailability } from './Availability';
import { refreshDefaultTimes, type NewOrderForm } from './newOrder';

type Props = { form: NewOrderForm };

/** In minutes. */
const DAY = 24 * 60;

/** How often the form compares its times with the clock, in ms. */
const CLOCK_INTERVAL = 10_000;

const minuteNow = () => dayjs().format('YYYY-MM-DD HH:mm');

/**
 * Alternative times are as long as the booking: if its duration changes, they are removed, after
 * the customer has agreed.
 */
const changeTimes = (
  form: NewOrderForm,
  { startTime = form.get().startTime, duration }: { startTime?: string; duration: number },
) => {
  // The customer has chosen this time for the day that is shown: stop updating both with the clock.
  const times = { startTime, duration, isTimeChosen: true, isDayChosen: true };
  const fields = form.get();
  if (duration === fields.duration || !fields.time_slots.length) return form.set(times);
  askFirst(
    get('CHANGE_IN_DURATION_WARNING'),
    () => form.set({ ...times, time_slots: [], showSuggestedTimes: false }),
    { yes: get('OK'), no: get('CANCEL') },
  );
};

/**
 * Date, start and end. If free times of interpreters are known, a tap on a time offers those first.
 */
export function TimeRows({ form }: Props) {
  const kind = useField(form, (fields) => fields.kind);
  const day = useField(form, (fields) => fields.dueDate);
  const start = useField(form, (fields) => fields.startTime);
  const end = useField(form, (fields) => addMinutes(fields.duration, fields.startTime));
  const free = useAvailability(form);
  const startSheet = useRef<BottomSheetHandle>(null);
  const endSheet = useRef<BottomSheetHandle>(null);

  const [moment, setMoment] = useState(minuteNow);
  useEffect(() => {
    const update = () => {
      refreshDefaultTimes(form);
      setMoment(minuteNow());
    };
    update();
    const timer = setInterval(update, CLOCK_INTERVAL);
    return () => clearInterval(timer);
  }, [form]);

  const [today, now] = moment.split(' ');
  const isToday = kind !== 'recurring' && day === today;
  // Compare day and time: the day may have been chosen yesterday. Only a series may begin in the
  // past.
  const isPast = kind !== 'recurring' && `${day} ${start}` < moment;
  const starts = isToday ? free.times.filter((slot) => slot.start >= now) : free.times;
  const chosen = starts.find((slot) => clockOf(slot.start) === start);
  const ends = chosen
    ? formatEndSlots([{ start_time: chosen.start, end_time: chosen.endTime }])
    : [];
  const startRow = {
    form,
    minimum: isToday ? momentAt(today, now) : undefined,
    onChange: (time: string) => changeTimes(form, withStart(time, form.get())),
  };
  const endRow = {
    form,
    onChange: (time: string) => changeTimes(form, { duration: durationUntil(time, form.get()) }),
  };

  return (
    <>
      {kind !== 'recurring' && (
        <DateRow
          form={form}
          free={free.dates}
          minimum={today}
          onChange={(dueDate) => form.set({ dueDate, isDayChosen: true })}
        />
      )}
      <StartRow
        {...startRow}
        onPress={starts.length ? () => startSheet.current?.open() : undefined}
        note={isPast ? get('CANT_CREATE_BOOKING_IN_PAST') : undefined}
        isWrong={isPast}
      />
      <EndRow {...endRow} onPress={ends.length ? () => endSheet.current?.open() : undefined} />
      <TimesSheet
        ref={startSheet}
        form={form}
        times={starts.map(({ start: time, timeDiff }) => ({ time, timeDiff }))}
        chosen={start}
        onChoose={startRow.onChange}
      >
        <StartRow {...startRow} />
      </TimesSheet>
      <TimesSheet
        ref={endSheet}
        form={form}
        times={ends.map(({ end: time, timeDiff }) => ({ time, timeDiff }))}
        chosen={end}
        // If the end has the same time of day as the start, the booking lasts 24 hours.
        onChoose={(time) => changeTimes(form, { duration: minutesBetween(start, time) || DAY })}
      >
        <EndRow {...endRow} />
      </TimesSheet>
    </>
  );
}

/** Lets the customer offer alternative start times. */
export function SlotRows({ form }: Props) {
  const isOn = useField(form, (fields) => fields.showSuggestedTimes);
  const toggle = () => {
    const fields = form.get();
    const { dueDate, startTime } = fields;
    if (!isOn && warnIfEndBeforeStart(fields)) return;
    if (!isOn && momentAt(dueDate, startTime).isBefore(dayjs().add(1, 'hour'), 'minute'))
      showAlert(get('APP_NAME'), get('FLEXIBLE_BOOKING_WARNING'));
    else form.set({ showSuggestedTimes: !isOn });
  };
  return (
    <>
      <SwitchRow title={get('ADD_ALTERNATIVE_TIME_SLOT')} isOn={isOn} onPress={toggle} />
      {isOn && <TimeSlots form={form} introduction={<Preferred form={form} />} />}
    </>
  );
}

function Preferred({ form }: Props) {
  const text = useField(form, ({ dueDate, startTime, duration }) =>
    get('PREFERRED_TIME', {
      due: `${dueDate}, ${startTime} - ${addMinutes(duration, startTime)}`,
      duration,
    }),
  );
  return (
    <>
      <Text style={styles.text}>{get('FLEXIBLE_BOOKING_HEADING')}</Text>
      <Text style={[styles.text, styles.preferred]}>{text}</Text>
    </>
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  text: { paddingHorizontal: 20, paddingTop: 8, color: colors.darkGray },
  preferred: { color: colors.dusky, fontFamily: fonts.medium },
});
