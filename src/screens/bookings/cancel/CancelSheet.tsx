import {
  useCallback,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
  type Ref,
} from 'react';
import { Spinner, type BottomSheetHandle } from '@/components';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { CancelBookingScreen, GONE, type Step } from './CancelBookingScreen';

type Shown = {
  step: Step;
  booking?: Booking;
  /** The number of what was ordered in its place. */
  created?: number;
  opening: number;
};

type CancelSheetHandle = { cancel: (booking: Booking) => void };

/** The sheet, to be drawn over the screen, and what opens it for a booking. */
export function useCancelSheet() {
  const sheet = useRef<CancelSheetHandle>(null);
  const cancelInSteps = useCallback((booking: Booking) => sheet.current?.cancel(booking), []);
  return { cancelInSteps, cancelSheet: <CancelSheet ref={sheet} /> };
}

/** Leads a customer through a cancellation. Each step closes the sheet and opens it anew. */
function CancelSheet({ ref }: { ref: Ref<CancelSheetHandle> }) {
  const {
    cancelBooking,
    getBookingDetailsByIdWithoutLoading,
    setCurrentSelectedBooking,
    setShowSuccessSheet,
  } = useActions(bookings);
  const { selected, detailsId, isOrdering, isOrdered } = useStore(({ bookings }) => ({
    selected: bookings.currentSelectedBooking,
    detailsId: bookings.bookingDetails?.id,
    isOrdering: bookings.isConveyBookingLoading,
    isOrdered: bookings.showConveyNextSheet,
  }));
  const sheet = useRef<BottomSheetHandle>(null);
  const next = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [shown, show] = useState<Shown>({ step: 1, opening: 0 });

  const openWith = (changes: Partial<Shown>) => {
    // Nothing that was typed before may stand there again.
    show((now) => ({ ...now, ...changes, opening: now.opening + 1 }));
    sheet.current?.open();
  };
  const goTo = (step: Step, more?: Partial<Shown>) => {
    sheet.current?.close();
    clearTimeout(next.current);
    next.current = setTimeout(() => openWith({ step, ...more }), GONE);
  };

  useImperativeHandle(ref, () => ({
    cancel(given) {
      // One of its own: by it the sheet knows that it is the one that asked.
      const booking = { ...given };
      getBookingDetailsByIdWithoutLoading(booking);
      setCurrentSelectedBooking(booking);
      openWith({ step: 1, booking });
    },
  }));
  const thank = useEffectEvent(() => {
    if (!isOrdered || selected !== shown.booking) return;
    setShowSuccessSheet(false);
    // Also where the form was put away meanwhile. The details are the new booking's for this moment
    // only: those of the old one may still be open, and load themselves again.
    goTo(4, { created: detailsId });
  });
  useEffect(() => thank(), [isOrdered]);
  useEffect(() => () => clearTimeout(next.current), []);

  return (
    <>
      <Spinner visible={isOrdering} />
      <CancelBookingScreen
        ref={sheet}
        opening={shown.opening}
        showModal={shown.step}
        cancelled={shown.booking?.id}
        created={shown.created}
        onPressBack={() => goTo(1)}
        onPressCancel={() => goTo(2)}
        onPressCancelAndConvey={() => goTo(3)}
        onPressConfirmCancel={(tags) => {
          const emails = tags.map(({ email }) => email);
          if (shown.booking) cancelBooking({ ...shown.booking, ...(emails.length && { emails }) });
          sheet.current?.close();
        }}
      />
    </>
  );
}
