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
import {
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
  type ScrollViewInstance,
} from 'react-native';
import { initialWindowMetrics } from 'react-native-safe-area-context';
import { BottomSheet, LoadFailure, Spinner, type BottomSheetHandle } from '@/components';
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
  /** As the user saw it when they chose to cancel it. */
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
  const { cancelBooking, setCurrentSelectedBooking, setShowSuccessSheet } = useActions(bookings);
  const { selected, detailsId, isOrdering, isOrdered } = useStore(({ bookings }) => ({
    selected: bookings.currentSelectedBooking,
    detailsId: bookings.bookingDetails?.id,
    isOrdering: bookings.isConveyBookingLoading,
    isOrdered: bookings.showConveyNextSheet,
  }));
  const sheet = useRef<BottomSheetHandle>(null);
  const next = useRef<ReturnType<typeof setTimeout>>(undefined);
  const [shown, show] = useState<Shown>({ step: 1, opening: 0 });
  const whole = useFullBooking(shown.booking);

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
      // A copy, by which this sheet recognises its own request.
      const booking = { ...given };
      setCurrentSelectedBooking(booking);
      // Those kept from before may name people who are no longer to be told.
      whole.askAgain();
      openWith({ step: 1, booking });
    },
  }));
  const thank = useEffectEvent(() => {
    if (!isOrdered || selected !== shown.booking) return;
    setShowSuccessSheet(false);
    // Read at once: the details of the old booking may still be open, and will load themselves again.
    goTo(4, { created: detailsId });
  });
  useEffect(() => thank(), [isOrdered]);
  useEffect(() => () => clearTimeout(next.current), []);

  return (
    <CancelBookingScreen
      ref={sheet}
      opening={shown.opening}
      showModal={shown.step}
      isBusy={isOrdering}
      seen={shown.booking}
      whole={whole}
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
  );
}

/** Offer, who is told, message, thanks. */
type Step = 1 | 2 | 3 | 4;

/** What a sheet takes to go down, before anything else opens. */
const GONE = 300;

type Props = {
  ref: RefObject<BottomSheetHandle | null>;
  showModal: Step;
  /** Changes with each opening, so that the step starts empty. */
  opening: number;
  /** The message is being ordered; the sheet can't be closed until that has ended. */
  isBusy: boolean;
  seen: Booking | undefined;
  /** All about it, without which nobody would be told. */
  whole: ReturnType<typeof useFullBooking>;
  /** The number of the message in its place. */
  created?: number;
  onPressBack: () => void;
  onPressCancel: () => void;
  onPressCancelAndConvey: () => void;
  onPressConfirmCancel: (emails: EmailTag[]) => void;
};

/** The room of the sheet's own handle. */
const HANDLE = moderateScale(15);

/** Above that, an iPhone has a notch or an island. */
const PLAIN_STATUS_BAR = 20;
const isNotched = platform === 'ios' && (initialWindowMetrics?.insets.top ?? 0) > PLAIN_STATUS_BAR;

const heightOf = (step: Step, screen: number): number =>
  ({
    1: isNotched ? moderateScale(420) : screen * 0.48,
    2: moderateScale(isNotched ? 220 : 240),
    3: moderateScale(700),
    4: isNotched ? moderateScale(330) : screen * 0.5,
  })[step];

/** The sheet in which a customer cancels a booking. Its owner chooses the step. */
function CancelBookingScreen({
  ref,
  showModal: step,
  opening,
  isBusy,
  seen,
  whole: { booking, failure, askAgain },
  created,
  onPressBack,
  onPressCancel,
  onPressCancelAndConvey,
  onPressConfirmCancel,
}: Props) {
  const isAwaited = !booking && (step === 2 || step === 3);
  const screen = useWindowDimensions();
  const scroller = useRef<ScrollViewInstance>(null);
  /** With large letters a step is higher than it was drawn. */
  const [content, setContent] = useState(0);

  const sum = (renderHtml: string) => {
    ref.current?.close();
    setTimeout(
      () =>
        Router.open('notificationModal', {
          notificationType: 'success',
          renderHtml,
          renderButtons: null,
        }),
      GONE,
    );
  };

  return (
    <BottomSheet
      ref={ref}
      label={get('CANCEL_BOOKING')}
      height={Math.max(heightOf(step, screen.height), content)}
      isBusy={isBusy}
    >
      <ScrollView
        key={opening}
        ref={scroller}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.centred}
      >
        <View onLayout={({ nativeEvent }) => setContent(nativeEvent.layout.height + HANDLE)}>
          {step === 1 && (
            <ConfirmationModal onPressYes={onPressCancelAndConvey} onPressCancel={onPressCancel} />
          )}
          {isAwaited && <LoadFailure reason={failure} onRetry={askAgain} />}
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
            <SuccessSheet cancelled={seen?.id} created={created} onBookingCreated={sum} />
          )}
        </View>
      </ScrollView>
      <Spinner visible={isAwaited && failure === undefined} />
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  centred: { flexGrow: 1, justifyContent: 'center' },
});
