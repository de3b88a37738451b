/*
 * Lets an interpreter pick one of the times offered for a booking, in a sheet that a list can
 * reuse for one booking after another. The hook holds the booking and the open state; its caller
 * renders the returned element and passes a booking to `showSlots` to fill and open it. The sheet
 * keeps the selection to itself and hands a slot up only when the accept button is pressed. The
 * slot then goes to `acceptOwnTime` or `acceptSlot`, and both receive `close`, so the sheet stays
 * open until the choice is confirmed.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  BottomSheet,
  FlexibleBookingTimeSlot,
  QuietButton,
  StrongButton,
  Text,
  type BottomSheetHandle,
} from '@/components';
import { withoutSeconds } from '@/core/clockTimes';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import type { Booking } from '@/store/bookings/records';
import { acceptSlot, isOwnTime, offeredSlots, whyNot, type OfferedSlot } from './slots';

/**
 * The times of one booking after the other, for a list. `acceptOwnTime` takes the booking as it stands,
 * and says by its second argument that it was confirmed.
 */
export function useSlotSheet(acceptOwnTime: (booking: Booking, onConfirmed: () => void) => void) {
  const [booking, setBooking] = useState<Booking>();
  const [isOpen, setOpen] = useState(false);
  // `close` leaves the booking in state, so its times stay rendered until `showSlots` replaces
  // them.
  const close = useCallback(() => setOpen(false), []);
  const showSlots = useCallback((chosen: Booking) => {
    setBooking(chosen);
    setOpen(true);
  }, []);

  const accept = (slot: OfferedSlot) => {
    if (!booking) return;
    // Date and start time are compared as strings: on the due date, a slot starting at "08:30:00"
    // is the booking's own if `due_time` is "08:30:00", but not if it is "08:30". The end time
    // doesn't count.
    if (isOwnTime(booking, slot)) acceptOwnTime(booking, close);
    else acceptSlot(booking.id, slot, close);
  };
  const slotSheet = (
    <SlotSheet
      isOpen={isOpen}
      onClose={close}
      slots={booking ? offeredSlots(booking) : []}
      isSelectable
      onAccept={accept}
    />
  );
  return { showSlots, slotSheet };
}

type Props = {
  /**
   * The owner decides this; the sheet only asks for a change through `onClose`.
   */
  isOpen: boolean;
  onClose: () => void;
  slots: OfferedSlot[];
  /** Else the times can only be read. */
  isSelectable: boolean;
  /** Over the times that can only be read. */
  title?: string;
  onAccept: (slot: OfferedSlot) => void;
};

/**
 * A reason that `whyNot` doesn't know, or a missing one, gives no text, and then no alert appears.
 */
const explain = ({ reason, conflict_booking }: OfferedSlot) => {
  const text = whyNot(reason, conflict_booking);
  if (text) showAlert(get('APP_NAME'), text, [{ text: get('OK'), style: 'cancel' }]);
};

/**
 * Date and start time identify a slot, as in the row keys, so a selection survives when the slots
 * arrive as new objects. Without a selection the dates differ, and `other.start_time` is never
 * read from undefined.
 */
const isSame = (one: OfferedSlot, other?: OfferedSlot) =>
  one.date === other?.date && one.start_time === other.start_time;

/** The times that a customer offers, one of which an interpreter takes. */
export function SlotSheet({
  isOpen,
  onClose,
  slots,
  isSelectable,
  title = get('ALL_TIME_SLOTS'),
  onAccept,
}: Props) {
  const sheet = useRef<BottomSheetHandle>(null);
  const [selectedSlot, selectSlot] = useState<OfferedSlot>();
  const [wasTried, setTried] = useState(false);
  // Remembers the `isOpen` of the previous render, so that a change is noticed during rendering
  // and the old selection is gone before anything is shown.
  const [wasOpen, setWasOpen] = useState(isOpen);
  if (wasOpen !== isOpen) {
    // Without this the condition would stay true and the component would render endlessly.
    setWasOpen(isOpen);
    // What was chosen for one booking must not be accepted for the next.
    if (isOpen) selectSlot(undefined);
    setTried(false);
  }
  useEffect(() => {
    // The sheet obeys calls on its handle rather than a prop, so `isOpen` is passed on after
    // rendering, once the ref is set.
    if (isOpen) sheet.current?.open();
    else sheet.current?.close();
  }, [isOpen]);

  const onPressSlot = (slot: OfferedSlot) => {
    // A slot that the back-end hasn't judged yet has no `can_accept` and can be selected; only an
    // explicit false leads to the explanation.
    if (slot.can_accept ?? true) selectSlot(slot);
    else explain(slot);
  };

  return (
    <BottomSheet ref={sheet} height={moderateScale(330)} onLeave={onClose}>
      <ScrollView style={styles.scroller} contentContainerStyle={styles.content}>
        <Text role="heading" tag="h3" style={styles.title}>
          {isSelectable ? get('SUGGESTED_BOOKING_DESCRIPTION') : title}
        </Text>
        {wasTried && !selectedSlot && (
          <Text role="alert" style={styles.missing}>
            {get('STILL_MISSING')}
          </Text>
        )}
        <View role={isSelectable ? 'radiogroup' : undefined}>
          {slots.map((slot) => {
            const isChosen = isSelectable && isSame(slot, selectedSlot);
            // The row gets the reason as readable text, or the raw code if there is none.
            // `onPressSlot` gets the untouched slot, because `explain` must look up the code.
            return (
              <FlexibleBookingTimeSlot
                key={`${slot.date} ${slot.start_time}`}
                date={slot.date}
                startTime={withoutSeconds(slot.start_time)}
                endTime={withoutSeconds(slot.end_time)}
                itemSlot={{
                  ...slot,
                  reason: whyNot(slot.reason, slot.conflict_booking) ?? slot.reason,
                }}
                isEditable={false}
                isSelectable={isSelectable}
                fontSize={theme.fontSizes.m.h2}
                radioBorderWith={isChosen ? 5 : 1}
                radioBorderColor={isChosen ? theme.colors.primary : theme.colors.gray}
                onPress={() => onPressSlot(slot)}
              />
            );
          })}
        </View>
      </ScrollView>
      <View style={styles.buttons}>
        <QuietButton block noMargin title={get('CLOSE')} onPress={onClose} />
        {isSelectable && (
          <StrongButton
            block
            noMargin
            title={get('ACCEPT')}
            isWaiting={!selectedSlot}
            onPress={() => (selectedSlot ? onAccept(selectedSlot) : setTried(true))}
          />
        )}
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  // Browsers frame what can be scrolled by keys when the sheet opens.
  scroller: { outlineWidth: 0 },
  content: { paddingHorizontal: 20, paddingTop: 8, paddingBottom: 12, gap: 8 },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  missing: { color: theme.colors.red, fontFamily: theme.fonts.medium },
  buttons: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    paddingVertical: 10,
    paddingHorizontal: 20,
    gap: 12,
  },
});
