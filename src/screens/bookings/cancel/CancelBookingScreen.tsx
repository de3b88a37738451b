import { useRef, useState, type RefObject } from 'react';
import {
  ScrollView,
  StyleSheet,
  useWindowDimensions,
  View,
  type ScrollViewInstance,
} from 'react-native';
import { initialWindowMetrics } from 'react-native-safe-area-context';
import { BottomSheet, type BottomSheetHandle } from '@/components';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { platform } from '@/platform/device';
import { ConfirmationModal } from './ConfirmationModal';
import { ConveyCancelForm } from './ConveyCancelForm';
import { EmailConfirmation, type EmailTag } from './EmailConfirmation';
import { SuccessSheet } from './SuccessSheet';

/** Offer, who is told, message, thanks. */
export type Step = 1 | 2 | 3 | 4;

/** What a sheet takes to go down, before anything else opens. */
export const GONE = 300;

type Props = {
  ref: RefObject<BottomSheetHandle | null>;
  showModal: Step;
  /** Another one is another opening: its step starts afresh. */
  opening: number;
  /** The numbers of the old booking and of the message in its place. */
  cancelled?: number;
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
export function CancelBookingScreen({
  ref,
  showModal: step,
  opening,
  cancelled,
  created,
  onPressBack,
  onPressCancel,
  onPressCancelAndConvey,
  onPressConfirmCancel,
}: Props) {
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
    <BottomSheet ref={ref} height={Math.max(heightOf(step, screen.height), content)}>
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
          {step === 2 && (
            <EmailConfirmation onPressBack={onPressBack} onPressConfirm={onPressConfirmCancel} />
          )}
          {step === 3 && (
            <ConveyCancelForm
              onPressBack={onPressBack}
              onTypeLast={() => setTimeout(() => scroller.current?.scrollToEnd(), 100)}
            />
          )}
          {step === 4 && (
            <SuccessSheet cancelled={cancelled} created={created} onBookingCreated={sum} />
          )}
        </View>
      </ScrollView>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({ centred: { flexGrow: 1, justifyContent: 'center' } });
