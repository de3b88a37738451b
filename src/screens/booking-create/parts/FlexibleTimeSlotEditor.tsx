import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { DayRow, FormButtons, MomentRow } from '@/components';
import { clockOf, dayjs, dayOf, momentAt, type Dayjs } from '@/core/dates';
import { get, type TextKey } from '@/i18n';
import { showAlert } from '@/platform/alert';
import type { TimeSlot } from '@/store/bookings/records';

export type SlotValues = {
  /**
   * The day of both times, "YYYY-MM-DD". The dates in `selectedDueTime` and `selectedEndTime` are
   * ignored.
   */
  selectedDueDate: string;
  selectedDueTime: Dayjs;
  selectedEndTime: Dayjs;
};

type Moment = Date | Dayjs;

type Props = {
  /** The labels are "Start time" and "End time" instead of "From time" and "To time". */
  showTimeSlots?: boolean;
  disabledEndTime?: boolean;
  /** The button says "Save" instead of "Add time". */
  editing?: boolean;
  /** The alternative times of the booking, without the one that is being edited. */
  slots: TimeSlot[];
  /** The time at which the editor was opened, "YYYY-MM-DD HH:mm:ss". */
  currDate: string;
  /** The date and start of the booking itself: an alternative time must differ from them. */
  currentDueDate: string;
  currentDueTime: Moment;
  /** The initial values of the alternative time. */
  dueDate: string;
  startTime: Moment;
  endTime: Moment;
  onPressSave: (values: SlotValues) => void;
  onPressClose: () => void;
};

const warn = (key: TextKey) => showAlert(get('APP_NAME'), get(key));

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

  const openedAt = dayjs(currDate);
  const ownStart = momentAt(currentDueDate, clockOf(currentDueTime));
  const isTooSoon = (start: Dayjs) => start.isBefore(openedAt.add(1, 'hour'), 'minute');
  const isOwnStart = (start: Dayjs) => start.isSame(ownStart, 'minute');
  const isTaken = (start: Dayjs) =>
    slots.some((slot) => momentAt(slot.date, clockOf(slot.start_time)).isSame(start, 'minute'));

  const changeStart = (time: string) => {
    const start = momentAt(selectedDueDate, time);
    if (isTooSoon(start)) return warn('FLEXIBLE_BOOKING_WARNING');
    if (isOwnStart(start)) return warn('FLEXIBLE_BOOKING_OVERLAPING');
    // Accept a time that another slot already has, in spite of the warning: the user may be about
    // to change the date.
    if (isTaken(start)) warn('FLEXIBLE_BOOKING_OVERLAPING');
    change({ selectedDueTime: start, selectedEndTime: start.add(bookingDuration, 'minutes') });
  };

  const save = () => {
    const start = momentAt(selectedDueDate, clockOf(selectedDueTime));
    if (isTooSoon(start)) warn('FLEXIBLE_BOOKING_WARNING');
    else if (isOwnStart(start) || isTaken(start)) warn('FLEXIBLE_BOOKING_OVERLAPING');
    else onPressSave(values);
  };

  return (
    <>
      <DayRow
        title={get('DATE')}
        day={selectedDueDate}
        minimum={dayOf(openedAt)}
        onChange={(day) => change({ selectedDueDate: day })}
      />
      <MomentRow
        mode="time"
        title={get(showTimeSlots ? 'START_TIME' : 'FROM_TIME')}
        moment={momentAt(selectedDueDate, clockOf(selectedDueTime))}
        minimum={selectedDueDate === dayOf(openedAt) ? openedAt : undefined}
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
        <FormButtons
          cancelTitle="CLOSE"
          title={editing ? 'SAVE' : 'ADD_TIME'}
          disabled={!selectedDueTime.isBefore(selectedEndTime)}
          onCancel={onPressClose}
          onPress={save}
        />
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  end: { opacity: 0.5 },
  buttons: { paddingVertical: 12, paddingHorizontal: 16 },
});
