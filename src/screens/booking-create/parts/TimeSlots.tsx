import { useRef, useState, type ReactNode } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import {
  BottomSheet,
  Button,
  FlexibleBookingTimeSlot,
  RequiredMark,
  Text,
  useField,
  type BottomSheetHandle,
} from '@/components';
import { askFirst } from '@/core/askFirst';
import { minutesBetween } from '@/core/clockTimes';
import { clockOf, dayjs, momentAt } from '@/core/dates';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { TimeSlot } from '@/store/bookings/records';
import { FlexibleTimeSlotEditor, type SlotValues } from './FlexibleTimeSlotEditor';
import type { OrderForm } from './order';
import { alternativeTimes } from './orderTimes';

type Props = {
  form: OrderForm;
  /**
   * The preferred start time, shown above the alternative ones. Only set in the form for new
   * bookings.
   */
  introduction?: ReactNode;
  isReadOnly?: boolean;
};

const MAX_SLOTS = 4;

/** Alternative start times, of which the interpreter chooses one. */
export function TimeSlots({ form, introduction, isReadOnly = false }: Props) {
  // `alternativeTimes` depends on these fields: re-render when one of them changes.
  useField(form, (fields) => fields.time_slots);
  useField(form, ({ dueDate, startTime }) => `${dueDate} ${startTime}`);
  const slots = alternativeTimes(form.get());
  const setSlots = (time_slots: TimeSlot[]) => form.set({ time_slots });

  const sheet = useRef<BottomSheetHandle>(null);
  const { height } = useWindowDimensions();
  const [contentHeight, setContentHeight] = useState(0);
  const [edited, setEdited] = useState<TimeSlot>();
  const [openings, setOpenings] = useState(0);
  const openEditor = (slot?: TimeSlot) => {
    setEdited(slot);
    setOpenings(openings + 1);
    sheet.current?.open();
  };
  const closeEditor = () => sheet.current?.close();

  const remove = (removed: TimeSlot) =>
    askFirst(get('DELETE_SLOT'), () => setSlots(slots.filter((slot) => slot !== removed)), {
      yes: get('OK'),
      no: get('CANCEL'),
      isDestructive: true,
    });
  const save = ({ selectedDueDate, selectedDueTime, selectedEndTime }: SlotValues) => {
    const saved = {
      date: selectedDueDate,
      start_time: clockOf(selectedDueTime),
      end_time: clockOf(selectedEndTime),
    };
    setSlots(edited ? slots.map((slot) => (slot === edited ? saved : slot)) : [...slots, saved]);
    closeEditor();
  };

  return (
    <>
      <View style={styles.slots}>
        <View style={styles.header}>
          <Text tag="h3" role="heading" style={styles.title}>
            {get('ALTERNATIVE_TIME_SLOTS')}
            {!slots.length && !isReadOnly && <RequiredMark />}
          </Text>
          {slots.length < MAX_SLOTS && !isReadOnly && (
            <Button
              round
              noMargin
              title={get('ADD_TIME')}
              textColor="light"
              onPress={() => openEditor()}
            />
          )}
        </View>
        {slots.map((slot) => (
          <FlexibleBookingTimeSlot
            key={`${slot.date} ${slot.start_time}`}
            date={slot.date}
            startTime={clockOf(slot.start_time)}
            endTime={clockOf(slot.end_time)}
            isEditable={!isReadOnly}
            onPressEdit={() => openEditor(slot)}
            onPressDelete={() => remove(slot)}
          />
        ))}
      </View>
      <BottomSheet
        hasCloseButton
        ref={sheet}
        label={get('ALTERNATIVE_TIME_SLOTS')}
        height={height / (introduction ? 1.85 : 2.7)}
        contentHeight={contentHeight}
      >
        <ScrollView onContentSizeChange={(_, measured) => setContentHeight(measured)}>
          {introduction}
          <SlotEditor
            // Remount the editor each time it opens, to reset its values.
            key={openings}
            form={form}
            edited={edited}
            isNewBooking={!!introduction}
            onSave={save}
            onClose={closeEditor}
          />
        </ScrollView>
      </BottomSheet>
    </>
  );
}

type SlotEditorProps = Pick<Props, 'form'> & {
  /**
   * The alternative time to edit. Undefined for a new one: it first gets the booking's own times.
   */
  edited: TimeSlot | undefined;
  /** New and existing bookings have different labels for the times and the button. */
  isNewBooking: boolean;
  onSave: (values: SlotValues) => void;
  onClose: () => void;
};

function SlotEditor({ form, edited, isNewBooking, onSave, onClose }: SlotEditorProps) {
  const [openedAt] = useState(() => dayjs().format('YYYY-MM-DD HH:mm:ss'));
  const { dueDate, startTime, duration } = form.get();
  const ownStart = momentAt(dueDate, clockOf(startTime));
  const start = edited ? momentAt(edited.date, edited.start_time) : ownStart;
  // An edited time keeps its own length: the duration of the booking may have changed after this
  // time was added.
  const editedDuration = edited && minutesBetween(edited.start_time, edited.end_time);
  return (
    <FlexibleTimeSlotEditor
      showTimeSlots={isNewBooking}
      disabledEndTime
      editing={!isNewBooking || !!edited}
      // Leave out the edited time, which would overlap with itself.
      slots={alternativeTimes(form.get()).filter((slot) => slot !== edited)}
      currDate={openedAt}
      currentDueDate={dueDate}
      currentDueTime={ownStart}
      dueDate={edited?.date ?? dueDate}
      startTime={start}
      endTime={start.add(editedDuration || duration, 'minutes')}
      onPressSave={onSave}
      onPressClose={onClose}
    />
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  slots: { paddingHorizontal: 20, paddingBottom: 8 },
  header: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingVertical: 4 },
  title: { flex: 1, color: colors.darkGray, fontFamily: fonts.medium },
});
