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
  /** The list's record of the booking to cancel. */
  listed?: Booking;
  /** The id of the message that was ordered instead of the booking. */
  messageId?: number;
  /** Counts how often the sheet has opened. */
  opening: number;
};

type CancelSheetHandle = { cancel: (booking: Booking, step?: CancelStep) => void };

/** Returns the sheet, to be rendered over the screen, and a function that opens it. */
export function useCancelSheet() {
  const sheet = useRef<CancelSheetHandle>(null);
  const cancelInSteps = useCallback<CancelSheetHandle['cancel']>(
    (booking, step) => sheet.current?.cancel(booking, step),
    [],
  );
  return { cancelInSteps, cancelSheet: <CancelSheet ref={sheet} /> };
}

/** Guides a customer through a cancellation. The sheet closes and opens again between two steps. */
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
  const [state, setState] = useState<SheetState>({ step: CancelStep.choice, opening: 0 });
  const { listed } = state;
  const fullBooking = useFullBooking(listed);

  const openWith = (changes: Partial<SheetState>) => {
    setState((current) => ({ ...current, ...changes, opening: current.opening + 1 }));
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
      // With a copy, `showThanks` can tell by identity whether the message was ordered in this sheet
      // or in another screen's sheet for the same booking.
      const copy = { ...booking };
      setCurrentSelectedBooking(copy);
      // The people to notify may have changed since the sheet was last open.
      fullBooking.reload();
      openWith({ step, listed: copy });
    },
  }));

  const showThanks = useEffectEvent(() => {
    if (!isOrdered || selected !== listed) return;
    setShowSuccessSheet(false);
    // Keep the message's id now: if the cancelled booking's details are open below this sheet, they
    // reload, and `detailsId` becomes the booking's id again.
    goTo(CancelStep.thanks, { messageId: detailsId });
  });
  useEffect(() => showThanks(), [isOrdered]);

  const cancel = (recipients: EmailTag[]) => {
    const emails = recipients.map(({ email }) => email);
    if (listed) cancelBooking({ ...listed, ...(emails.length && { emails }) });
    sheet.current?.close();
  };

  return (
    <CancelBookingScreen
      ref={sheet}
      opening={state.opening}
      showModal={state.step}
      isBusy={isOrdering}
      listed={listed}
      fullBooking={fullBooking}
      messageId={state.messageId}
      onPressBack={() => goTo(CancelStep.choice)}
      onPressCancel={() => goTo(CancelStep.recipients)}
      onPressCancelAndConvey={() => goTo(CancelStep.message)}
      onPressConfirmCancel={cancel}
    />
  );
}
