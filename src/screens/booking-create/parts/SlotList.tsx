import { useRef, useState, type ReactNode } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import {
  BottomSheet,
  Button,
  FlexibleBookingTimeSlot,
  Text,
  type BottomSheetHandle,
} from '@/components';
import { askFirst } from '@/core/askFirst';
import { dayjs } from '@/core/dates';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { TimeSlot } from '@/store/bookings/records';
import { FlexibleTimeSlotEditor, type SlotValues } from './FlexibleTimeSlotEditor';
import { clockOf, momentAt } from './times';

/** The booking's own time: "YYYY-MM-DD", "HH:mm" and minutes. */
type OwnTime = { day: string; time: string; duration: number };

type Props = {
  slots: TimeSlot[];
  own: OwnTime;
  onChange: (slots: TimeSlot[]) => void;
  /** Stands above the editor. */
  introduction?: ReactNode;
  /** They can be read, and no more. */
  isFixed?: boolean;
};

const MOST = 4;

/** Other times at which the booking may begin, of which the interpreter takes one. */
export function SlotList({ slots, own, onChange, introduction, isFixed = false }: Props) {
  const sheet = useRef<BottomSheetHandle>(null);
  /** What the editor is open for: a new slot, or the one at that place. */
  const [opening, setOpening] = useState({ count: 0, place: -1 });
  const { height } = useWindowDimensions();
  const open = (place: number) => {
    setOpening({ count: opening.count + 1, place });
    sheet.current?.open();
  };
  const close = () => sheet.current?.close();

  const remove = (place: number) =>
    askFirst(get('DELETE_SLOT'), () => onChange(slots.filter((_, each) => each !== place)), {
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
    const { place } = opening;
    onChange(place < 0 ? [...slots, slot] : slots.map((each, at) => (at === place ? slot : each)));
    close();
  };

  return (
    <>
      <View style={styles.slots}>
        <View style={styles.header}>
          <Text tag="h3" role="heading" style={styles.title}>
            {get('ALTERNATIVE_TIME_SLOTS')}
            {!slots.length && !isFixed && <Text style={styles.star}>{' *'}</Text>}
          </Text>
          {slots.length < MOST && !isFixed && (
            <Button round title={get('ADD_TIME')} textColor="light" onPress={() => open(-1)} />
          )}
        </View>
        {slots.map((slot, place) => (
          <FlexibleBookingTimeSlot
            key={`${slot.date} ${slot.start_time}`}
            date={slot.date}
            startTime={clockOf(slot.start_time)}
            endTime={clockOf(slot.end_time)}
            isEditable={!isFixed}
            onPressEdit={() => open(place)}
            onPressDelete={() => remove(place)}
          />
        ))}
      </View>
      <BottomSheet ref={sheet} height={height / (introduction ? 1.85 : 2.7)}>
        <ScrollView>
          {introduction}
          <SlotEditor
            key={opening.count}
            slots={slots}
            own={own}
            place={opening.place}
            isOrdered={!introduction}
            onSave={save}
            onClose={close}
          />
        </ScrollView>
      </BottomSheet>
    </>
  );
}

type EditorProps = Pick<Props, 'slots' | 'own'> & {
  place: number;
  /** The booking is there already, and its times are saved. */
  isOrdered: boolean;
  onSave: (values: SlotValues) => void;
  onClose: () => void;
};

function SlotEditor({ slots, own, place, isOrdered, onSave, onClose }: EditorProps) {
  const [currDate] = useState(() => dayjs().format('YYYY-MM-DD HH:mm:ss'));
  const ownStart = momentAt(own.day, own.time);
  const edited = slots[place];
  const start = edited ? momentAt(edited.date, edited.start_time) : ownStart;
  return (
    <FlexibleTimeSlotEditor
      showTimeSlots={!isOrdered}
      disabledEndTime
      editing={isOrdered || !!edited}
      slots={slots}
      currDate={currDate}
      currentDueDate={own.day}
      currentDueTime={ownStart}
      dueDate={edited?.date ?? own.day}
      startTime={start}
      endTime={start.add(own.duration, 'minutes')}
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
  star: { color: colors.red },
});
