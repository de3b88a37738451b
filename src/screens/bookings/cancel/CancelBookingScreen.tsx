import { useRef, useState, type RefObject } from 'react';
import { StyleSheet, useWindowDimensions, View, type ScrollViewInstance } from 'react-native';
import { initialWindowMetrics } from 'react-native-safe-area-context';
import {
  BottomSheet,
  FormScrollView,
  LoadFailure,
  PartFailure,
  Spinner,
  Text,
  type BottomSheetHandle,
} from '@/components';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { platform } from '@/platform/device';
import { bookingText } from '@/store/bookings/bookingTexts';
import type { Booking } from '@/store/bookings/records';
import type { useFullBooking } from '../useFullBooking';
import { ConveyCancelForm } from './lazyParts';
import { ConfirmationModal, EmailConfirmation, SuccessSheet, type EmailTag } from './steps';

export const CancelStep = {
  /** The customer chooses between only cancelling, and sending a message instead. */
  choice: 1,
  recipients: 2,
  message: 3,
  thanks: 4,
} as const;
export type CancelStep = (typeof CancelStep)[keyof typeof CancelStep];

/** How long the sheet takes to close. The next step or dialog can only open after that. */
export const CLOSING_TIME_MS = 300;

type Props = {
  ref: RefObject<BottomSheetHandle | null>;
  showModal: CancelStep;
  /** A new value remounts the step, which resets its state. */
  openingCount: number;
  /**
   * True while the message that replaces the meeting is being ordered. The sheet can't be closed
   * then.
   */
  isBusy: boolean;
  listedBooking: Booking | undefined;
  /** `listedBooking` with all its fields: lists leave out some, such as the people to notify. */
  fullBooking: ReturnType<typeof useFullBooking>;
  /** The id of the message that was ordered instead of the booking. */
  messageId?: number;
  /** The proposed recipients of the cancellation e-mail. By default, those of the booking. */
  recipients?: EmailTag[];
  onPressBack: () => void;
  onPressCancel: () => void;
  onPressCancelAndConvey: () => void;
  onPressConfirmCancel: (emails: EmailTag[]) => void;
};

/** The height of the status bar on iPhones without a notch or a Dynamic Island. */
const STATUS_BAR_HEIGHT = 20;
const isNotched = platform === 'ios' && (initialWindowMetrics?.insets.top ?? 0) > STATUS_BAR_HEIGHT;

const heightOf = (step: CancelStep, screenHeight: number): number =>
  ({
    [CancelStep.choice]: isNotched ? moderateScale(420) : screenHeight * 0.48,
    [CancelStep.recipients]: moderateScale(isNotched ? 220 : 240),
    [CancelStep.message]: moderateScale(700),
    [CancelStep.thanks]: isNotched ? moderateScale(330) : screenHeight * 0.5,
  })[step];

/** The sheet in which a customer cancels a booking. `CancelSheet` chooses the step. */
export function CancelBookingScreen({
  ref,
  showModal: step,
  openingCount,
  isBusy,
  listedBooking,
  fullBooking: { booking, failure, reload },
  messageId,
  recipients,
  onPressBack,
  onPressCancel,
  onPressCancelAndConvey,
  onPressConfirmCancel,
}: Props) {
  const needsBooking = step === CancelStep.recipients || step === CancelStep.message;
  const isLoading = needsBooking && !booking && failure === undefined;
  // If loading fails, the customer can still cancel the booking, and type the recipients.
  const cancelledBooking = booking ?? listedBooking;
  const { height } = useWindowDimensions();
  const scroller = useRef<ScrollViewInstance>(null);
  /**
   * The measured height of the current step. With large text, it can be more than `heightOf`
   * returns.
   */
  const [contentHeight, setContentHeight] = useState(0);

  const showSummary = (renderHtml: string) => {
    const open = () =>
      Router.open('notificationModal', {
        notificationType: 'success',
        renderHtml,
        renderButtons: null,
      });
    ref.current?.close();
    setTimeout(open, CLOSING_TIME_MS);
  };

  return (
    <BottomSheet
      ref={ref}
      label={get('CANCEL_BOOKING')}
      height={heightOf(step, height)}
      contentHeight={contentHeight}
      isBusy={isBusy}
    >
      <FormScrollView key={openingCount} ref={scroller} contentContainerStyle={styles.content}>
        <View onLayout={({ nativeEvent }) => setContentHeight(nativeEvent.layout.height)}>
          {step !== CancelStep.thanks && listedBooking && (
            <Text style={styles.booking}>{bookingText(listedBooking)}</Text>
          )}
          {step === CancelStep.choice && (
            <ConfirmationModal onPressYes={onPressCancelAndConvey} onPressCancel={onPressCancel} />
          )}
          {step === CancelStep.recipients && !isLoading && cancelledBooking && (
            <>
              {!booking && (
                <View style={styles.failure}>
                  <PartFailure reason={get('RECIPIENTS_NOT_LOADED')} onRetry={reload} />
                </View>
              )}
              <EmailConfirmation
                booking={cancelledBooking}
                recipients={recipients}
                onPressBack={onPressBack}
                onPressConfirm={onPressConfirmCancel}
              />
            </>
          )}
          {step === CancelStep.message && !booking && (
            <LoadFailure reason={failure} onRetry={reload} />
          )}
          {step === CancelStep.message && listedBooking && booking && (
            <ConveyCancelForm
              listedBooking={listedBooking}
              booking={booking}
              onPressBack={onPressBack}
              onTypeLast={() => setTimeout(() => scroller.current?.scrollToEnd(), 100)}
            />
          )}
          {step === CancelStep.thanks && (
            <SuccessSheet
              cancelledId={listedBooking?.id}
              messageId={messageId}
              onBookingCreated={showSummary}
            />
          )}
        </View>
      </FormScrollView>
      <Spinner visible={isLoading} />
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1, justifyContent: 'center' },
  booking: { paddingTop: 14, paddingHorizontal: 20, textAlign: 'center', color: theme.colors.ash },
  failure: { paddingHorizontal: 20 },
});
