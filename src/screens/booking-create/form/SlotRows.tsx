import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import {
  BottomSheet,
  Button,
  FlexibleBookingTimeSlot,
  Text,
  type BottomSheetHandle,
} from '@/components';
import { dayjs } from '@/core/dates';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { FlexibleTimeSlotEditor, type SlotValues } from '../parts/FlexibleTimeSlotEditor';
import { useField } from '../parts/formRecord';
import { SwitchRow } from '../parts/SwitchRow';
import { clockOf, momentAt } from '../parts/times';
import type { OrderFormRecord } from './fields';
import { durationOf } from './order';

const MOST = 4;

/** Other times at which the booking may begin, of which the interpreter takes one. */
export function SlotRows({ form }: { form: OrderFormRecord }) {
  const isOn = useField(form, (fields) => fields.showSuggestedTimes);
  const slots = useField(form, (fields) => fields.time_slots);
  const sheet = useRef<BottomSheetHandle>(null);
  /** What the editor is open for: a new slot, or the one at that place. */
  const [opening, setOpening] = useState({ count: 0, place: -1 });
  const { height } = useWindowDimensions();
  const open = (place: number) => {
    setOpening({ count: opening.count + 1, place });
    sheet.current?.open();
  };

  const toggle = () => {
    const { selectedDueDate, selectedDueTime } = form.get();
    const start = momentAt(selectedDueDate, selectedDueTime);
    if (!isOn && start.isBefore(dayjs().add(1, 'hour'), 'minute'))
      showAlert(get('APP_NAME'), get('FLEXIBLE_BOOKING_WARNING'));
    else form.set({ showSuggestedTimes: !isOn });
  };
  const remove = (place: number) =>
    showAlert(get('APP_NAME'), get('DELETE_SLOT'), [
      { text: get('CANCEL'), style: 'cancel' },
      {
        text: get('OK'),
        onPress: () => form.set({ time_slots: slots.filter((_, each) => each !== place) }),
      },
    ]);
  const save = ({ selectedDueDate, selectedDueTime, selectedEndTime }: SlotValues) => {
    const slot = {
      date: selectedDueDate,
      start_time: clockOf(selectedDueTime),
      end_time: clockOf(selectedEndTime),
    };
    const { place } = opening;
    form.set({
      time_slots:
        place < 0 ? [...slots, slot] : slots.map((each, at) => (at === place ? slot : each)),
    });
    sheet.current?.close();
  };

  return (
    <>
      <SwitchRow title={get('ADD_ALTERNATIVE_TIME_SLOT')} isOn={isOn} onPress={toggle} />
      {isOn && (
        <View style={styles.slots}>
          <View style={styles.header}>
            <Text tag="h3" role="heading" style={styles.title}>
              {get('ALTERNATIVE_TIME_SLOTS')}
              {!slots.length && <Text style={styles.star}>{' *'}</Text>}
            </Text>
            {slots.length < MOST && (
              <Button title={get('ADD_TIME')} textColor="light" onPress={() => open(-1)} />
            )}
          </View>
          {slots.map((slot, place) => (
            <FlexibleBookingTimeSlot
              key={`${slot.date} ${slot.start_time}`}
              date={slot.date}
              startTime={slot.start_time}
              endTime={slot.end_time}
              onPressEdit={() => open(place)}
              onPressDelete={() => remove(place)}
            />
          ))}
        </View>
      )}
      <BottomSheet ref={sheet} height={height / 1.85}>
        <ScrollView>
          <SlotEditor
            key={opening.count}
            form={form}
            place={opening.place}
            onSave={save}
            onClose={() => sheet.current?.close()}
          />
        </ScrollView>
      </BottomSheet>
    </>
  );
}

type EditorProps = {
  form: OrderFormRecord;
  place: number;
  onSave: (values: SlotValues) => void;
  onClose: () => void;
};

function SlotEditor({ form, place, onSave, onClose }: EditorProps) {
  const [currDate] = useState(() => dayjs().format('YYYY-MM-DD HH:mm:ss'));
  const fields = form.get();
  const { selectedDueDate: day, selectedDueTime, time_slots } = fields;
  const duration = durationOf(fields);
  const own = momentAt(day, selectedDueTime);
  const edited = time_slots[place];
  const start = edited ? momentAt(edited.date, edited.start_time) : own;
  return (
    <>
      <Text style={styles.text}>{get('FLEXIBLE_BOOKING_HEADING')}</Text>
      <Text style={[styles.text, styles.preferred]}>
        {get('PREFERRED_TIME', {
          due: `${day}, ${selectedDueTime} - ${fields.selectedEndTime}`,
          duration,
        })}
      </Text>
      <FlexibleTimeSlotEditor
        showTimeSlots
        disabledEndTime
        editing={!!edited}
        slots={time_slots}
        currDate={currDate}
        currentDueDate={day}
        currentDueTime={own}
        dueDate={edited?.date ?? day}
        startTime={start}
        endTime={start.add(duration, 'minutes')}
        onPressSave={onSave}
        onPressClose={onClose}
      />
    </>
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  slots: { paddingHorizontal: 20, paddingBottom: 8 },
  header: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingVertical: 4 },
  title: { flex: 1, color: colors.darkGray, fontFamily: fonts.medium },
  star: { color: colors.red },
  text: { paddingHorizontal: 20, paddingTop: 8, color: colors.darkGray },
  preferred: { color: colors.dusky, fontFamily: fonts.medium },
});
