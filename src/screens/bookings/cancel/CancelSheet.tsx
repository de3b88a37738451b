import {
  useCallback,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
  type Ref,
} from 'react';
import type { BottomSheetHandle } from '@/components';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { useFullBooking } from '../useFullBooking';
import { CancelBookingScreen, CancelStep, CLOSING_TIME_MS } from './CancelBookingScreen';
import type { EmailTag } from './steps';

type SheetState = {
  step: CancelStep;
  listedBooking?: Booking;
  /** The id of the message that was ordered instead of the booking. */
  messageId?: number;
  openingCount: number;
  /**
   * The recipients of the last cancellation. If it failed, the next attempt proposes them again.
   */
  confirmed?: { bookingId: Booking['id']; recipients: EmailTag[] };
};

type CancelSheetHandle = { cancel: (booking: Booking, step?: CancelStep) => void };

export function useCancelSheet() {
  const sheet = useRef<CancelSheetHandle>(null);
  const cancelInSteps = useCallback<CancelSheetHandle['cancel']>(
    (booking, step) => sheet.current?.cancel(booking, step),
    [],
  );
  return { cancelInSteps, cancelSheet: <CancelSheet ref={sheet} /> };
}

/** A bottom sheet that guides a customer through the steps of a cancellation. */
function CancelSheet({ ref }: { ref: Ref<CancelSheetHandle> }) {
  const { cancelBooking, setCurrentSelectedBooking, setShowSuccessSheet } = useActions(bookings);
  const { selected, detailsId, isOrdering, isOrdered } = useStore(({ bookings }) => ({
    selected: bookings.currentSelectedBooking,
    detailsId: bookings.bookingDetails?.id,
    isOrdering: bookings.isConveyBookingLoading,
    isOrdered: bookings.showConveyNextSheet,
  }));
  const sheet = useRef<BottomSheetHandle>(null);
  const nextStepTimer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [state, setState] = useState<SheetState>({ step: CancelStep.choice, openingCount: 0 });
  const { listedBooking, confirmed } = state;
  const fullBooking = useFullBooking(listedBooking);

  const openWith = (changes: Partial<SheetState>) => {
    setState((current) => ({ ...current, ...changes, openingCount: current.openingCount + 1 }));
    sheet.current?.open();
  };
  const goTo = (step: CancelStep, changes?: Partial<SheetState>) => {
    sheet.current?.close();
    clearTimeout(nextStepTimer.current);
    nextStepTimer.current = setTimeout(() => openWith({ step, ...changes }), CLOSING_TIME_MS);
  };
  useEffect(() => () => clearTimeout(nextStepTimer.current), []);

  useImperativeHandle(ref, () => ({
    cancel(booking, step = CancelStep.choice) {
      // Another screen's sheet may be open for the same booking. `showThanks` compares objects to
      // tell them apart, so each sheet needs its own copy.
      const copy = { ...booking };
      setCurrentSelectedBooking(copy);
      // Reload the booking whenever the sheet opens: the people to notify may have changed.
      fullBooking.reload();
      openWith({ step, listedBooking: copy });
    },
  }));

  const showThanks = useEffectEvent(() => {
    if (!isOrdered || selected !== listedBooking) return;
    setShowSuccessSheet(false);
    // Keep the id of the ordered message: `detailsId` changes if the details of the cancelled
    // booking reload below this sheet.
    goTo(CancelStep.thanks, { messageId: detailsId });
  });
  useEffect(() => showThanks(), [isOrdered]);

  const cancel = (recipients: EmailTag[]) => {
    const emails = recipients.map(({ email }) => email);
    if (listedBooking) {
      cancelBooking({ ...listedBooking, ...(emails.length && { emails }) });
      const confirmed = { bookingId: listedBooking.id, recipients };
      // The field may only be empty because the saved recipients couldn't be loaded: propose those
      // at the next attempt.
      if (emails.length || fullBooking.booking) setState((current) => ({ ...current, confirmed }));
    }
    sheet.current?.close();
  };

  return (
    <CancelBookingScreen
      ref={sheet}
      openingCount={state.openingCount}
      showModal={state.step}
      isBusy={isOrdering}
      listedBooking={listedBooking}
      fullBooking={fullBooking}
      messageId={state.messageId}
      recipients={confirmed?.bookingId === listedBooking?.id ? confirmed?.recipients : undefined}
      onPressBack={() => goTo(CancelStep.choice)}
      onPressCancel={() => goTo(CancelStep.recipients)}
      onPressCancelAndConvey={() => goTo(CancelStep.message)}
      onPressConfirmCancel={cancel}
    />
  );
}
