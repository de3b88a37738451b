import {
  useCallback,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
  type Ref,
  type RefObject,
} from 'react';
import { StyleSheet, useWindowDimensions, View, type ScrollViewInstance } from 'react-native';
import { initialWindowMetrics } from 'react-native-safe-area-context';
import {
  BottomSheet,
  FormScrollView,
  LoadFailure,
  Spinner,
  type BottomSheetHandle,
} from '@/components';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { get } from '@/i18n';
import { platform } from '@/platform/device';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { useFullBooking } from '../useFullBooking';
import { ConveyCancelForm } from './lazyParts';
import { ConfirmationModal, EmailConfirmation, SuccessSheet, type EmailTag } from './steps';

type Shown = {
  step: Step;
  /** The booking as it was shown when the user chose to cancel it. */
  booking?: Booking;
  /** The id of the conveyed message that replaces the cancelled booking. */
  createdId?: number;
  opening: number;
};

type CancelSheetHandle = { cancel: (booking: Booking, step?: Step) => void };

/**
 * Returns the sheet, to be rendered over the screen, and the function that opens it for a booking.
 */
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
  const [shown, setShown] = useState<Shown>({ step: 1, opening: 0 });
  const fullBooking = useFullBooking(shown.booking);

  const openWith = (changes: Partial<Shown>) => {
    // A new `opening` remounts the step, which resets its state.
    setShown((now) => ({ ...now, ...changes, opening: now.opening + 1 }));
    sheet.current?.open();
  };
  const goTo = (step: Step, more?: Partial<Shown>) => {
    sheet.current?.close();
    clearTimeout(nextStepTimer.current);
    nextStepTimer.current = setTimeout(() => openWith({ step, ...more }), CLOSING_TIME_MS);
  };

  useImperativeHandle(ref, () => ({
    cancel(given, step = 1) {
      // Copy the booking, so that `showThanks` can tell by identity whether the message was ordered
      // here: another screen's sheet may be open for the same booking.
      const booking = { ...given };
      setCurrentSelectedBooking(booking);
      // Reload the booking: the people to notify may have changed since the sheet was last open.
      fullBooking.reload();
      openWith({ step, booking });
    },
  }));
  const showThanks = useEffectEvent(() => {
    if (!isOrdered || selected !== shown.booking) return;
    setShowSuccessSheet(false);
    // Remember the new message's id now. If the cancelled booking's details are still open, they
    // reload, and `detailsId` becomes the old id again.
    goTo(4, { createdId: detailsId });
  });
  useEffect(() => showThanks(), [isOrdered]);
  useEffect(() => () => clearTimeout(nextStepTimer.current), []);

  return (
    <CancelBookingScreen
      ref={sheet}
      opening={shown.opening}
      showModal={shown.step}
      isBusy={isOrdering}
      seen={shown.booking}
      fullBooking={fullBooking}
      createdId={shown.createdId}
      onPressBack={() => goTo(1)}
      onPressCancel={() => goTo(2)}
      onPressCancelAndConvey={() => goTo(3)}
      onPressConfirmCancel={(tags) => {
        const emails = tags.map(({ email }) => email);
        if (shown.booking) cancelBooking({ ...shown.booking, ...(emails.length && { emails }) });
        sheet.current?.close();
      }}
    />
  );
}

/**
 * 1: offers to convey a message, 2: asks whom to notify, 3: the form for the message, 4: thanks.
 */
type Step = 1 | 2 | 3 | 4;

/** Milliseconds that the sheet takes to close. The next step or dialog can only open afterwards. */
const CLOSING_TIME_MS = 300;

type Props = {
  ref: RefObject<BottomSheetHandle | null>;
  showModal: Step;
  /** Changes whenever the sheet opens: the step is then remounted with its initial state. */
  opening: number;
  /**
   * The message that replaces the booking is being ordered: the sheet can't be closed meanwhile.
   */
  isBusy: boolean;
  seen: Booking | undefined;
  /** The booking with all fields. The list's record lacks the people to notify. */
  fullBooking: ReturnType<typeof useFullBooking>;
  /** The id of the message that replaces the cancelled booking. */
  createdId?: number;
  onPressBack: () => void;
  onPressCancel: () => void;
  onPressCancelAndConvey: () => void;
  onPressConfirmCancel: (emails: EmailTag[]) => void;
};

/** The height of the status bar on iPhones without a notch or a Dynamic Island. */
const PLAIN_STATUS_BAR = 20;
const isNotched = platform === 'ios' && (initialWindowMetrics?.insets.top ?? 0) > PLAIN_STATUS_BAR;

const heightOf = (step: Step, screen: number): number =>
  ({
    1: isNotched ? moderateScale(420) : screen * 0.48,
    2: moderateScale(isNotched ? 220 : 240),
    3: moderateScale(700),
    4: isNotched ? moderateScale(330) : screen * 0.5,
  })[step];

/** The sheet in which a customer cancels a booking. The parent chooses the step. */
function CancelBookingScreen({
  ref,
  showModal: step,
  opening,
  isBusy,
  seen,
  fullBooking: { booking, failure, reload },
  createdId,
  onPressBack,
  onPressCancel,
  onPressCancelAndConvey,
  onPressConfirmCancel,
}: Props) {
  const isWaiting = !booking && (step === 2 || step === 3);
  const screen = useWindowDimensions();
  const scroller = useRef<ScrollViewInstance>(null);
  /**
   * The measured height of the step. With large text, it exceeds the height that `heightOf`
   * returns.
   */
  const [contentHeight, setContentHeight] = useState(0);

  const showSummary = (renderHtml: string) => {
    ref.current?.close();
    setTimeout(
      () =>
        Router.open('notificationModal', {
          notificationType: 'success',
          renderHtml,
          renderButtons: null,
        }),
      CLOSING_TIME_MS,
    );
  };

  return (
    <BottomSheet
      ref={ref}
      label={get('CANCEL_BOOKING')}
      height={heightOf(step, screen.height)}
      contentHeight={contentHeight}
      isBusy={isBusy}
    >
      <FormScrollView key={opening} ref={scroller} contentContainerStyle={styles.content}>
        <View onLayout={({ nativeEvent }) => setContentHeight(nativeEvent.layout.height)}>
          {step === 1 && (
            <ConfirmationModal onPressYes={onPressCancelAndConvey} onPressCancel={onPressCancel} />
          )}
          {isWaiting && <LoadFailure reason={failure} onRetry={reload} />}
          {step === 2 && booking && (
            <EmailConfirmation
              booking={booking}
              onPressBack={onPressBack}
              onPressConfirm={onPressConfirmCancel}
            />
          )}
          {step === 3 && seen && booking && (
            <ConveyCancelForm
              seen={seen}
              booking={booking}
              onPressBack={onPressBack}
              onTypeLast={() => setTimeout(() => scroller.current?.scrollToEnd(), 100)}
            />
          )}
          {step === 4 && (
            <SuccessSheet cancelled={seen?.id} created={createdId} onBookingCreated={showSummary} />
          )}
        </View>
      </FormScrollView>
      <Spinner visible={isWaiting && failure === undefined} />
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1, justifyContent: 'center' },
});
