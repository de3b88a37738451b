/*
 * Opens a bottom sheet with an offer's times and hands the chosen one to the parent together with
 * the offer. The parent owns `isOpen`; an effect turns it into calls on the sheet's handle, and
 * closing is reported through `onClose`. The content remembers the pressed time and the offer as
 * first seen, but reads the times from the current booking on each render. Pressing a time that
 * can't be accepted explains the conflict and leaves the choice alone.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import {
  BottomSheet,
  FlexibleBookingTimeSlot,
  QuietButton,
  StrongButton,
  Text,
  useIsLargeText,
  type BottomSheetHandle,
} from '@/components';
import { withoutSeconds } from '@/core/clockTimes';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import type { Booking } from '@/store/bookings/records';
import { isSameStart, offeredSlots, type OfferedSlot } from '@/store/bookings/slots';
import { conflictText } from './conflictText';

type Props = {
  isOpen: boolean;
  onClose: () => void;
  /**
   * While undefined, the sheet has no content, and it asks to be closed if it is open.
   */
  booking: Booking | undefined;
  /**
   * If false, the times are just for reading: the title differs, and there is no radio group or
   * accept button.
   */
  isSelectable: boolean;
  /** Called with the chosen time, and the offer as the interpreter has seen it. */
  onAccept: (slot: OfferedSlot, offer: Booking) => void;
};

/**
 * A slot without `can_accept` counts as free; only an explicit false blocks it.
 */
const isFree = ({ can_accept }: OfferedSlot) => can_accept ?? true;

/** The times that the customer suggests. The interpreter chooses one. */
export function SlotSheet({ isOpen, onClose, booking, isSelectable, onAccept }: Props) {
  const sheet = useRef<BottomSheetHandle>(null);
  const { height } = useWindowDimensions();
  const isLargeText = useIsLargeText();
  useEffect(() => {
    if (isOpen) sheet.current?.open();
    else sheet.current?.close();
  }, [isOpen]);
  // Also becomes true when an open offer loses its last time, and the effect below then closes the
  // sheet.
  const isEmpty = !booking || !offeredSlots(booking).length;
  // Calls the latest `onClose` without being a dependency, so that a parent that passes a new
  // function on each render doesn't run the effect again.
  const close = useEffectEvent(onClose);
  useEffect(() => {
    if (isOpen && isEmpty) close();
  }, [isOpen, isEmpty]);
  const title = get(isSelectable ? 'SUGGESTED_BOOKING_DESCRIPTION' : 'ALL_TIME_SLOTS');

  // Large text gets a taller sheet, but at most 85% of the window: in a window 500 high, a scaled
  // height of 450 is cut to 425. The key on the booking's id discards the choice when another
  // offer is shown, but keeps it when the same offer is updated.
  return (
    <BottomSheet
      hasCloseButton
      ref={sheet}
      label={title}
      height={isLargeText ? Math.min(height * 0.85, moderateScale(450)) : moderateScale(330)}
      onLeave={onClose}
    >
      {booking && (
        <SlotChoice
          key={booking.id}
          title={title}
          booking={booking}
          isSelectable={isSelectable}
          onClose={onClose}
          onAccept={onAccept}
        />
      )}
    </BottomSheet>
  );
}

type ChoiceProps = Omit<Props, 'isOpen'> & { title: string; booking: Booking };

/** Mounted each time the sheet opens, so that no earlier choice is left. */
function SlotChoice({ title, onClose, booking, isSelectable, onAccept }: ChoiceProps) {
  // `useState` ignores later values, so this stays the offer as it was when the content was
  // mounted.
  const [seenBooking] = useState(booking);
  const [pressed, setPressed] = useState<OfferedSlot>();
  const [wasTried, setWasTried] = useState(false);
  // Read the times from the current booking: the customer may change them while the sheet is open.
  const slots = offeredSlots(booking);
  // Looked up again on each render by its start. If 13:00–13:30 was pressed and the offer now says
  // 13:00–17:00, this is the slot that ends at 17:00. It is undefined if that start was removed or
  // is no longer free.
  const selectedSlot = slots.find((slot) => isSameStart(slot, pressed) && isFree(slot));

  const accept = () => {
    if (!selectedSlot) return setWasTried(true);
    // Send the current times, but the other fields as the interpreter saw them: `acceptOffer`
    // compares these with the server's booking, and asks again if they differ.
    const { due, due_date, due_time, end_time, duration } = booking;
    // The order of the spreads below matters, since later ones win. If the type was "phone" when
    // first seen and is now "physical", "phone" is sent, along with the current `duration`.
    const currentTimes = { due, due_date, due_time, end_time, duration };
    onAccept(selectedSlot, { ...booking, ...seenBooking, ...currentTimes });
  };

  return (
    <>
      <ScrollView style={styles.scroller} contentContainerStyle={styles.content}>
        <Text role="heading" tag="h3" style={styles.title}>
          {title}
        </Text>
        {wasTried && !selectedSlot && (
          <Text role="alert" style={styles.missing}>
            {get('STILL_MISSING')}
          </Text>
        )}
        <View role={isSelectable ? 'radiogroup' : undefined}>
          {slots.map((slot) => {
            const isChosen = isSelectable && isSameStart(slot, selectedSlot);
            // The key leaves out the end time, so a slot that gets longer keeps its row. A reason
            // for which `conflictText` has no text is passed on unchanged.
            return (
              <FlexibleBookingTimeSlot
                key={`${slot.date} ${slot.start_time}`}
                date={slot.date}
                startTime={withoutSeconds(slot.start_time)}
                endTime={withoutSeconds(slot.end_time)}
                itemSlot={{
                  ...slot,
                  reason: conflictText(slot.reason, slot.conflict_booking) ?? slot.reason,
                }}
                isEditable={false}
                isSelectable={isSelectable}
                fontSize={theme.fontSizes.m.h2}
                radioBorderWith={isChosen ? 5 : 1}
                radioBorderColor={isChosen ? theme.colors.primary : undefined}
                onPress={() => (isFree(slot) ? setPressed(slot) : explain(slot))}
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
            isReady={!!selectedSlot}
            onPress={accept}
          />
        )}
      </View>
    </>
  );
}

/**
 * Shows no dialog if `conflictText` returns nothing for the reason.
 */
const explain = ({ reason, conflict_booking }: OfferedSlot) => {
  const text = conflictText(reason, conflict_booking);
  if (text) showAlert(get('APP_NAME'), text, [{ text: get('OK'), style: 'cancel' }]);
};

const styles = StyleSheet.create({
  // Browsers focus the scroll view when the sheet opens, and would draw an outline around it.
  scroller: { outlineWidth: 0 },
  content: { paddingHorizontal: 20, paddingTop: 8, paddingBottom: 12, gap: 8 },
  title: { color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  missing: { color: theme.textColor.danger, fontFamily: theme.fonts.medium },
  buttons: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    paddingVertical: 10,
    paddingHorizontal: 20,
    gap: 12,
  },
});
