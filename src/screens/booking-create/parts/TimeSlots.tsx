import { useRef, useState, type ReactNode } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import {
  BottomSheet,
  Button,
  DayRow,
  FlexibleBookingTimeSlot,
  FormButtons,
  MomentRow,
  RequiredMark,
  Text,
  useField,
  type BottomSheetHandle,
} from '@/components';
import { askFirst } from '@/core/askFirst';
import { minutesBetween } from '@/core/clockTimes';
import { dayjs, type Dayjs, clockOf, dayOf, momentAt } from '@/core/dates';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { showAlert } from '@/platform/alert';
import type { TimeSlot } from '@/store/bookings/records';
import { otherTimes, type OrderForm } from './order';

type Props = {
  form: OrderForm;
  /** Shown above the editor. Only the form for new bookings has one. */
  introduction?: ReactNode;
  /** Shows the times read-only. */
  isFixed?: boolean;
};

const MAX_SLOTS = 4;

/** Alternative start times, of which the interpreter chooses one. */
export function TimeSlots({ form, introduction, isFixed = false }: Props) {
  // Re-render when the alternative times or the booking's own start change.
  useField(form, (fields) => fields.time_slots);
  useField(form, ({ dueDate, startTime }) => `${dueDate} ${startTime}`);
  const slots = otherTimes(form.get());
  const onChange = (time_slots: TimeSlot[]) => form.set({ time_slots });
  const sheet = useRef<BottomSheetHandle>(null);
  /**
   * `index` is the slot in the editor, or -1 for a new one. `count` remounts the editor each time
   * it opens.
   */
  const [editor, setEditor] = useState({ count: 0, index: -1 });
  const { height } = useWindowDimensions();
  const [contentHeight, setContentHeight] = useState(0);
  const open = (index: number) => {
    setEditor({ count: editor.count + 1, index });
    sheet.current?.open();
  };
  const close = () => sheet.current?.close();

  const remove = (removed: TimeSlot) =>
    askFirst(get('DELETE_SLOT'), () => onChange(slots.filter((slot) => slot !== removed)), {
      yes: get('OK'),
      no: get('CANCEL'),
      isDestructive: true,
    });
  const save = ({ selectedDueDate, selectedDueTime, selectedEndTime }: SlotValues) => {
    const slot = {
      date: selectedDueDate,
      start_time: clockOf(selectedDueTime),
      end_time: clockOf(selectedEndTime),
    };
    const edited = slots[editor.index];
    onChange(edited ? slots.map((each) => (each === edited ? slot : each)) : [...slots, slot]);
    close();
  };

  return (
    <>
      <View style={styles.slots}>
        <View style={styles.header}>
          <Text tag="h3" role="heading" style={styles.title}>
            {get('ALTERNATIVE_TIME_SLOTS')}
            {!slots.length && !isFixed && <RequiredMark />}
          </Text>
          {slots.length < MAX_SLOTS && !isFixed && (
            <Button
              round
              noMargin
              title={get('ADD_TIME')}
              textColor="light"
              onPress={() => open(-1)}
            />
          )}
        </View>
        {slots.map((slot, index) => (
          <FlexibleBookingTimeSlot
            key={`${slot.date} ${slot.start_time}`}
            date={slot.date}
            startTime={clockOf(slot.start_time)}
            endTime={clockOf(slot.end_time)}
            isEditable={!isFixed}
            onPressEdit={() => open(index)}
            onPressDelete={() => remove(slot)}
          />
        ))}
      </View>
      <BottomSheet
        ref={sheet}
        label={get('ALTERNATIVE_TIME_SLOTS')}
        height={height / (introduction ? 1.85 : 2.7)}
        contentHeight={contentHeight}
      >
        <ScrollView onContentSizeChange={(_, measured) => setContentHeight(measured)}>
          {introduction}
          <SlotEditor
            key={editor.count}
            form={form}
            index={editor.index}
            isOrdered={!introduction}
            onSave={save}
            onClose={close}
          />
        </ScrollView>
      </BottomSheet>
    </>
  );
}

type SlotEditorProps = Pick<Props, 'form'> & {
  index: number;
  /** Whether the booking was already ordered. Only changes the labels. */
  isOrdered: boolean;
  onSave: (values: SlotValues) => void;
  onClose: () => void;
};

/** Opens the editor with the values of a slot, or for a new slot with the booking's own start. */
function SlotEditor({ form, index, isOrdered, onSave, onClose }: SlotEditorProps) {
  const [currDate] = useState(() => dayjs().format('YYYY-MM-DD HH:mm:ss'));
  const { dueDate, startTime, duration } = form.get();
  const ownStart = momentAt(dueDate, clockOf(startTime));
  const slots = otherTimes(form.get());
  const edited = slots[index];
  const start = edited ? momentAt(edited.date, edited.start_time) : ownStart;
  // Keep the slot's own length: the duration of the booking may have changed since.
  const ownLength = edited && minutesBetween(edited.start_time, edited.end_time);
  return (
    <FlexibleTimeSlotEditor
      showTimeSlots={!isOrdered}
      disabledEndTime
      editing={isOrdered || !!edited}
      // Leave out the edited slot, which would overlap with itself.
      slots={slots.filter((slot) => slot !== edited)}
      currDate={currDate}
      currentDueDate={dueDate}
      currentDueTime={ownStart}
      dueDate={edited?.date ?? dueDate}
      startTime={start}
      endTime={start.add(ownLength || duration, 'minutes')}
      onPressSave={onSave}
      onPressClose={onClose}
    />
  );
}

type SlotValues = {
  /** "YYYY-MM-DD". The date of the two fields below is ignored: only their time of day counts. */
  selectedDueDate: string;
  selectedDueTime: Dayjs;
  selectedEndTime: Dayjs;
};

type Moment = Date | Dayjs;

type EditorProps = {
  /** The labels are "Start time" and "End time" instead of "From time" and "To time". */
  showTimeSlots?: boolean;
  /** The end is calculated from the start, and can't be changed. */
  disabledEndTime?: boolean;
  /** The button says "Save" instead of "Add time". */
  editing?: boolean;
  /** The alternative times of the booking, without the one that is being edited. */
  slots: TimeSlot[];
  /** When the editor was opened, "YYYY-MM-DD HH:mm:ss". */
  currDate: string;
  /** The booking's own start. */
  currentDueDate: string;
  currentDueTime: Moment;
  /** The initial values of the edited slot. */
  dueDate: string;
  startTime: Moment;
  endTime: Moment;
  onPressSave: (values: SlotValues) => void;
  onPressClose: () => void;
};

const warn = (key: TextKey) => showAlert(get('APP_NAME'), get(key));

/** Edits one alternative start time. */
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
}: EditorProps) {
  const [values, setValues] = useState<SlotValues>(() => ({
    selectedDueDate: dueDate,
    selectedDueTime: dayjs(startTime),
    selectedEndTime: dayjs(endTime),
  }));
  const [bookingDuration] = useState(() => dayjs(endTime).diff(startTime, 'minutes'));
  const { selectedDueDate, selectedDueTime, selectedEndTime } = values;
  const change = (changes: Partial<SlotValues>) => setValues({ ...values, ...changes });

  /** The warning for a start that is too soon, or equal to the booking's own. */
  const warningFor = (start: Dayjs) => {
    if (start.isBefore(dayjs(currDate).add(1, 'hour'), 'minute')) return 'FLEXIBLE_BOOKING_WARNING';
    const own = momentAt(currentDueDate, clockOf(currentDueTime));
    return start.isSame(own, 'minute') ? 'FLEXIBLE_BOOKING_OVERLAPING' : undefined;
  };

  const isTaken = (start: Dayjs) =>
    slots.some((slot) => momentAt(slot.date, clockOf(slot.start_time)).isSame(start, 'minute'));

  const changeStart = (time: string) => {
    const start = momentAt(selectedDueDate, time);
    const warning = warningFor(start);
    if (warning) return warn(warning);
    // Accept the time in spite of the overlap: the user may be about to change the date.
    if (isTaken(start)) warn('FLEXIBLE_BOOKING_OVERLAPING');
    change({ selectedDueTime: start, selectedEndTime: start.add(bookingDuration, 'minutes') });
  };

  const save = () => {
    const start = momentAt(selectedDueDate, clockOf(selectedDueTime));
    const warning =
      warningFor(start) ?? (isTaken(start) ? 'FLEXIBLE_BOOKING_OVERLAPING' : undefined);
    if (warning) warn(warning);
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

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  slots: { paddingHorizontal: 20, paddingBottom: 8 },
  header: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingVertical: 4 },
  title: { flex: 1, color: colors.darkGray, fontFamily: fonts.medium },
  end: { opacity: 0.5 },
  buttons: { paddingVertical: 12, paddingHorizontal: 16 },
});
