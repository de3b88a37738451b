import {
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useState,
  type ReactNode,
  type Ref,
} from 'react';
import {
  Animated,
  KeyboardAvoidingView,
  PanResponder,
  StyleSheet,
  useWindowDimensions,
  View,
  type PanResponderGestureState,
} from 'react-native';
import { EventBus } from '@/core/eventBus';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { PressArea } from '../basics/PressArea';
import { useIsShortScreen } from '../basics/Text';
import { useAnimateTo } from '../basics/useAnimateTo';
import { Overlay } from './Overlay';
import { Spinner } from './Spinner';
import { useWindowInsets } from './WindowInsets';

export type BottomSheetHandle = { open: () => void; close: () => void };

type Props = {
  ref?: Ref<BottomSheetHandle>;
  label: string;
  /**
   * The height of the sheet. Has no effect on short screens, where the sheet fills the whole
   * screen.
   */
  height?: number;
  /**
   * The measured height of the content. If `height` is too low for it, as with large text, the
   * sheet grows.
   */
  contentHeight?: number;
  openDuration?: number;
  /** Shown below the handle. The user can drag the sheet by the handle and the header. */
  header?: ReactNode;
  /**
   * Whether the header or the content has a "Close" button. Otherwise, the area beside the sheet is
   * this button for the keyboard and screen readers.
   */
  hasCloseButton?: boolean;
  /**
   * Called when the user closes the sheet or opens a notification, but not when the parent calls
   * `close()`.
   */
  onLeave?: () => void;
  /** True while the content is being sent: the user can't close the sheet then. */
  isBusy?: boolean;
  children?: ReactNode;
};

const CLOSE_DURATION = 200;
/** The height of the handle with its margins. */
const HANDLE_HEIGHT = moderateScale(15);

export const BottomSheet = ({
  ref,
  label,
  height: defaultHeight = moderateScale(92),
  contentHeight = 0,
  openDuration = 250,
  header,
  hasCloseButton = false,
  onLeave,
  isBusy = false,
  children,
}: Props) => {
  /** Whether the sheet should be open. It stays mounted until its closing animation has ended. */
  const [isOpen, setOpen] = useState(false);
  const [isMounted, setMounted] = useState(false);
  if (isOpen && !isMounted) setMounted(true);
  const [progress] = useState(() => new Animated.Value(0));
  const animateTo = useAnimateTo();
  const { top, bottom: bottomInset } = useWindowInsets();
  const screen = useWindowDimensions();
  // In phone browsers, an open keyboard makes the screen short: don't make the sheet lower then, as
  // its fields would move below the keyboard.
  const height = Math.max(
    useIsShortScreen() ? screen.height : 0,
    defaultHeight,
    contentHeight + HANDLE_HEIGHT,
  );

  const slideUp = () => animateTo(progress, 1, { duration: openDuration });
  const move = useEffectEvent(() => {
    if (isOpen) slideUp();
    else animateTo(progress, 0, { duration: CLOSE_DURATION, onEnd: () => setMounted(false) });
  });
  useEffect(() => {
    if (isMounted) move();
  }, [isOpen, isMounted]);
  useImperativeHandle(ref, () => ({ open: () => setOpen(true), close: () => setOpen(false) }), []);

  const leave = () => {
    if (isBusy) return;
    setOpen(false);
    if (isOpen) onLeave?.();
  };
  const closeForNotification = useEffectEvent(leave);
  // Close the sheet when the user opens a notification: it would cover the new scene.
  useEffect(() => EventBus.on('ON_CLICKED_PUSH_NOTIFICATION', () => closeForNotification()), []);
  const endPull = (_: unknown, { dy, vy }: PanResponderGestureState) =>
    !isBusy && (dy > height / 3 || vy > 0.5) ? leave() : slideUp();
  const pull = PanResponder.create({
    onStartShouldSetPanResponder: () => true,
    // Ignore small movements, so that buttons in the header can be pressed.
    onMoveShouldSetPanResponder: (_, { dy }) => dy > 5,
    onPanResponderMove: (_, { dy }) => progress.setValue(1 - Math.max(0, dy) / height),
    onPanResponderRelease: endPull,
    onPanResponderTerminate: endPull,
  });

  return (
    <Overlay visible={isMounted} label={label} onEscape={leave} onBack={leave}>
      <Animated.View style={[styles.dimming, { opacity: progress }]} />
      <KeyboardAvoidingView behavior="padding" style={styles.screen}>
        <Animated.View
          style={[
            styles.sheet,
            {
              // Ignore the second tap of a double tap on a button that closes the sheet. Don't set
              // "auto": on the web, it would override the `DoubleTapGuard` while the sheet opens.
              pointerEvents: isOpen ? undefined : 'none',
              height: height + bottomInset,
              paddingBottom: bottomInset,
              transform: [
                {
                  translateY: progress.interpolate({
                    inputRange: [0, 1],
                    outputRange: [height + bottomInset, 0],
                  }),
                },
              ],
            },
          ]}
        >
          <View {...pull.panHandlers} hitSlop={15} style={styles.header}>
            <View style={styles.handle} />
            {header}
          </View>
          {children}
          <Spinner visible={isBusy} />
        </Animated.View>
        <PressArea
          accessibilityLabel={get('CLOSE')}
          aria-hidden={hasCloseButton}
          tabIndex={hasCloseButton ? -1 : 0}
          // In a wide window, also close the sheet by a press on its left or right.
          hitSlop={{ bottom: screen.height }}
          onPress={leave}
          style={[styles.above, { minHeight: Math.max(30, top) }]}
        />
      </KeyboardAvoidingView>
    </Overlay>
  );
};

const styles = StyleSheet.create({
  dimming: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0, 0, 0, 0.6)' },
  // `column-reverse` shows the close button above the content, although the keyboard and screen
  // readers reach the content first.
  screen: { flex: 1, flexDirection: 'column-reverse', alignItems: 'center' },
  above: { flex: 1, alignSelf: 'stretch' },
  sheet: {
    // Keeps presses on the sheet from the `hitSlop` below it.
    zIndex: 1,
    width: '100%',
    maxWidth: 600,
    flexShrink: 1,
    borderTopLeftRadius: 10,
    borderTopRightRadius: 10,
    backgroundColor: theme.colors.white,
    overflow: 'hidden',
  },
  header: { alignSelf: 'stretch', userSelect: 'none' },
  handle: {
    alignSelf: 'center',
    marginVertical: moderateScale(5),
    width: moderateScale(100),
    height: moderateScale(5),
    borderRadius: moderateScale(20),
    backgroundColor: theme.colors.lightGray,
  },
});
