import { useCallback, useEffect, useImperativeHandle, useRef, useState, type Ref } from 'react';
import type { BottomSheetHandle } from '@/components';
import { EventBus } from '@/core/eventBus';
import { module as bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions } from '@/store/kit/useStore';
import { CancelBookingScreen, GONE, type Step } from './CancelBookingScreen';

type CancelSheetHandle = { cancel: (booking: Booking) => void };

/** The sheet, to be drawn over the screen, and what opens it for a booking. */
export function useCancelSheet() {
  const sheet = useRef<CancelSheetHandle>(null);
  const cancelInSteps = useCallback((booking: Booking) => sheet.current?.cancel(booking), []);
  return { cancelInSteps, cancelSheet: <CancelSheet ref={sheet} /> };
}

/** Leads a customer through a cancellation. Each step closes the sheet and opens it anew. */
function CancelSheet({ ref }: { ref: Ref<CancelSheetHandle> }) {
  const { cancelBooking, getBookingDetailsByIdWithoutLoading, setCurrentSelectedBooking } =
    useActions(bookings);
  const sheet = useRef<BottomSheetHandle>(null);
  const next = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [shown, show] = useState<{ step: Step; booking?: Booking; opening: number }>({
    step: 1,
    opening: 0,
  });

  const openAt = (step: Step, booking = shown.booking) => {
    // Nothing that was typed before may stand there again.
    show(({ opening }) => ({ step, booking, opening: opening + 1 }));
    sheet.current?.open();
  };
  const goTo = (step: Step) => () => {
    sheet.current?.close();
    clearTimeout(next.current);
    next.current = setTimeout(() => openAt(step), GONE);
  };

  useImperativeHandle(ref, () => ({
    cancel(booking) {
      getBookingDetailsByIdWithoutLoading(booking);
      setCurrentSelectedBooking(booking);
      openAt(1, booking);
    },
  }));
  useEffect(() => {
    // What a notification opens would otherwise lie under the sheet.
    const close = () => sheet.current?.close();
    EventBus.on('ON_CLICKED_PUSH_NOTIFICATION', close);
    return () => {
      clearTimeout(next.current);
      EventBus.removeListener('ON_CLICKED_PUSH_NOTIFICATION', close);
    };
  }, []);

  return (
    <CancelBookingScreen
      ref={sheet}
      opening={shown.opening}
      showModal={shown.step}
      onPressBack={goTo(1)}
      onPressCancel={goTo(2)}
      onPressCancelAndConvey={goTo(3)}
      showSuccessSheet={goTo(4)}
      onPressConfirmCancel={(tags) => {
        const emails = tags.map(({ email }) => email);
        if (shown.booking) cancelBooking({ ...shown.booking, ...(emails.length && { emails }) });
        sheet.current?.close();
      }}
    />
  );
}
