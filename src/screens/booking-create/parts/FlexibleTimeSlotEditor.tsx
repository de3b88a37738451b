import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button, QuietButton } from '@/components';
import { dayjs, type Dayjs } from '@/core/dates';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import type { TimeSlot } from '@/store/bookings/records';
import { DayRow } from './DayRow';
import { MomentRow } from './MomentRow';
import { clockOf, dayOf, momentAt } from './times';

export type SlotValues = {
  /** "YYYY-MM-DD". Of the two moments only the time of day counts. */
  selectedDueDate: string;
  selectedDueTime: Dayjs;
  selectedEndTime: Dayjs;
};

type Moment = Date | Dayjs;

type Props = {
  showTimeSlots?: boolean;
  /** The end follows the start. */
  disabledEndTime?: boolean;
  /** The slot is in the list already. */
  editing?: boolean;
  /** All that there are. */
  slots: TimeSlot[];
  /** When the editor was opened, "YYYY-MM-DD HH:mm:ss". */
  currDate: string;
  /** The booking's own start. */
  currentDueDate: string;
  currentDueTime: Moment;
  /** What the slot starts as. */
  dueDate: string;
  startTime: Moment;
  endTime: Moment;
  onPressSave: (values: SlotValues) => void;
  onPressClose: () => void;
};

const warn = (key: string) => showAlert(get('APP_NAME'), get(key));

/** One more time at which a booking may begin instead. */
export function FlexibleTimeSlotEditor({
  showTimeSlots,
  disabledEndTime = false,
  editing,
  slots,
  currDate,
  currentDueDate,
  currentDueTime,
  dueDate,
  startTime,
  endTime,
  onPressSave,
  onPressClose,
}: Props) {
  const [values, setValues] = useState<SlotValues>(() => ({
    selectedDueDate: dueDate,
    selectedDueTime: dayjs(startTime),
    selectedEndTime: dayjs(endTime),
  }));
  const [bookingDuration] = useState(() => dayjs(endTime).diff(startTime, 'minutes'));
  const { selectedDueDate, selectedDueTime, selectedEndTime } = values;
  const change = (changes: Partial<SlotValues>) => setValues({ ...values, ...changes });

  /** Too soon, or the booking's own start. */
  const faultOf = (start: Dayjs) => {
    if (start.isBefore(dayjs(currDate).add(1, 'hour'), 'minute')) return 'FLEXIBLE_BOOKING_WARNING';
    const own = momentAt(currentDueDate, clockOf(currentDueTime));
    return start.isSame(own, 'minute') ? 'FLEXIBLE_BOOKING_OVERLAPING' : undefined;
  };

  const changeStart = (time: string) => {
    const start = momentAt(selectedDueDate, time);
    const fault = faultOf(start);
    if (fault) return warn(fault);
    if (slots.some(({ start_time }) => clockOf(start_time) === time))
      warn('FLEXIBLE_BOOKING_OVERLAPING');
    change({ selectedDueTime: start, selectedEndTime: start.add(bookingDuration, 'minutes') });
  };

  const save = () => {
    const start = momentAt(selectedDueDate, clockOf(selectedDueTime));
    const isTaken = slots.some((slot) =>
      momentAt(slot.date, clockOf(slot.start_time)).isSame(start, 'minute'),
    );
    const fault = faultOf(start) ?? (isTaken ? 'FLEXIBLE_BOOKING_OVERLAPING' : undefined);
    if (fault) warn(fault);
    else onPressSave(values);
  };

  const now = dayjs(currDate);
  const minimum = selectedDueDate === dayOf(now) ? now : undefined;
  return (
    <>
      <DayRow
        title={get('DATE')}
        day={selectedDueDate}
        minimum={dayOf(now)}
        onChange={(day) => change({ selectedDueDate: day })}
      />
      <MomentRow
        mode="time"
        title={get(showTimeSlots ? 'START_TIME' : 'FROM_TIME')}
        moment={momentAt(selectedDueDate, clockOf(selectedDueTime))}
        minimum={minimum}
        onChange={changeStart}
      />
      <View style={styles.end}>
        <MomentRow
          mode="time"
          title={get(showTimeSlots ? 'END_TIME' : 'TO_TIME')}
          moment={selectedEndTime}
          disabled={disabledEndTime}
          onChange={(time) => change({ selectedEndTime: momentAt(dayOf(selectedEndTime), time) })}
        />
      </View>
      <View style={styles.buttons}>
        <QuietButton block size="default" title={get('CLOSE')} onPress={onPressClose} />
        <Button
          round
          block
          title={get(editing ? 'SAVE' : 'ADD_TIME')}
          textColor="light"
          disabled={!selectedDueTime.isBefore(selectedEndTime)}
          onPress={save}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  end: { opacity: 0.5 },
  buttons: { flexDirection: 'row', padding: 12 },
});
