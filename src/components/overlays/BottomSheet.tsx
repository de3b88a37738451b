import {
  memo,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
  type ReactNode,
  type Ref,
} from 'react';
import {
  Animated,
  KeyboardAvoidingView,
  PanResponder,
  Pressable,
  StyleSheet,
  useWindowDimensions,
  View,
  type PanResponderGestureState,
} from 'react-native';
import { EventBus } from '@/core/eventBus';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text, useIsShortScreen } from '../basics/Text';
import { useAnimateTo } from '../basics/useAnimateTo';
import { useExposeHandle } from '../basics/useExposeHandle';
import { Overlay } from './Overlay';
import { Spinner } from './Spinner';
import { useWindowInsets } from './WindowInsets';

export type BottomSheetHandle = { open: () => void; close: () => void };

type Props = {
  ref?: Ref<BottomSheetHandle>;
  /** What it is called by screen readers. */
  label: string;
  /** On a low screen the sheet takes all there is: a part of that would be a slit. */
  height?: number;
  openDuration?: number;
  /** Stands beside the handle, and can be pulled as well. */
  header?: ReactNode;
  /** Called when the user closes the sheet, not when its owner does. */
  onLeave?: () => void;
  /** Something entered here is being sent. The user cannot close the sheet until that has ended. */
  isBusy?: boolean;
  children?: ReactNode;
};

const CLOSE_DURATION = 200;

/** A sheet that its owner opens and closes; a press beside it or a pull at its handle closes it too. */
export const BottomSheet = ({
  ref,
  label,
  height: usual = moderateScale(92),
  openDuration = 250,
  header,
  onLeave,
  isBusy = false,
  children,
}: Props) => {
  /** What the owner asked for last. The sheet stays mounted until it has slid down. */
  const [isOpen, setOpen] = useState(false);
  const [isThere, setThere] = useState(false);
  if (isOpen && !isThere) setThere(true);
  /** How far the sheet has risen, from 0 to 1. */
  const [risen] = useState(() => new Animated.Value(0));
  const glide = useAnimateTo();
  const { top, bottom: rim } = useWindowInsets();
  const screen = useWindowDimensions();
  const height = useIsShortScreen() ? screen.height : usual;

  const rise = () => glide(risen, 1, { duration: openDuration });
  const move = useEffectEvent(() => {
    if (isOpen) rise();
    else glide(risen, 0, { duration: CLOSE_DURATION, onEnd: () => setThere(false) });
  });
  useEffect(() => {
    if (isThere) move();
  }, [isOpen, isThere]);
  useImperativeHandle(ref, () => ({ open: () => setOpen(true), close: () => setOpen(false) }), []);

  const leave = () => {
    if (isBusy) return;
    setOpen(false);
    if (isOpen) onLeave?.();
  };
  const makeWay = useEffectEvent(leave);
  // What a notification opens would otherwise lie under the sheet.
  useEffect(() => EventBus.on('ON_CLICKED_PUSH_NOTIFICATION', () => makeWay()), []);
  const letGo = (_: unknown, { dy, vy }: PanResponderGestureState) =>
    !isBusy && (dy > height / 3 || vy > 0.5) ? leave() : rise();
  const pull = PanResponder.create({
    onStartShouldSetPanResponder: () => true,
    // Only a real pull, so that buttons in the header can be pressed.
    onMoveShouldSetPanResponder: (_, { dy }) => dy > 5,
    onPanResponderMove: (_, { dy }) => risen.setValue(1 - Math.max(0, dy) / height),
    onPanResponderRelease: letGo,
    onPanResponderTerminate: letGo,
  });

  return (
    <Overlay visible={isThere} label={label} onEscape={leave} onBack={leave}>
      <Animated.View style={[styles.dimming, { opacity: risen }]} />
      <KeyboardAvoidingView behavior="padding" style={styles.screen}>
        <Animated.View
          style={[
            styles.sheet,
            {
              // A double tap on a button that closes the sheet must not press it twice.
              pointerEvents: isOpen ? 'auto' : 'none',
              height: height + rim,
              paddingBottom: rim,
              transform: [
                {
                  translateY: risen.interpolate({
                    inputRange: [0, 1],
                    outputRange: [height + rim, 0],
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
        <Pressable
          style={[styles.beside, { minHeight: Math.max(30, top) }]}
          aria-label={get('CLOSE')}
          role="button"
          onPress={leave}
        />
      </KeyboardAvoidingView>
    </Overlay>
  );
};

export type SlidingUpPanelHandle = { onClose: () => void };

type SlidingUpPanelProps = {
  label: string;
  visible?: boolean;
  /** Without it the panel fills the screen and doesn't slide. */
  height?: number;
  /** Where the panel's upper edge comes to rest. */
  top?: number;
  closeTitle?: string;
  /** Called when the panel has closed itself. */
  onClose?: () => void;
  onRef?: (panel: SlidingUpPanelHandle) => void;
  children?: ReactNode;
};

/** When the panel is out of sight, whatever closed it. */
const GONE = 500;

/** A bottom sheet that its owner shows and hides, with a row that closes it. */
export const SlidingUpPanel = memo(function SlidingUpPanel({
  label,
  visible = false,
  height,
  top = 0,
  closeTitle = get('CLOSE'),
  onClose,
  onRef,
  children,
}: SlidingUpPanelProps) {
  const screen = useWindowDimensions();
  const { bottom: rim } = useWindowInsets();
  const sheet = useRef<BottomSheetHandle>(null);
  const going = useRef<ReturnType<typeof setTimeout>>(undefined);

  useEffect(() => {
    if (!visible) return;
    const own = sheet.current;
    own?.open();
    return () => {
      clearTimeout(going.current);
      own?.close();
    };
  }, [visible]);

  const report = () => {
    clearTimeout(going.current);
    going.current = setTimeout(() => onClose?.(), GONE);
  };
  const close = () => {
    sheet.current?.close();
    report();
  };
  useExposeHandle(onRef, { onClose: close });

  return (
    <BottomSheet
      ref={sheet}
      label={label}
      height={screen.height - rim - (height ? top : 0)}
      openDuration={height ? undefined : 0}
      onLeave={report}
      header={
        <PressArea
          accessibilityLabel={closeTitle || get('CLOSE')}
          onPress={close}
          style={styles.closeRow}
        >
          <Icon name="ios-close" size={45} color={theme.colors.gray} />
          {!!closeTitle && (
            <Text fontSize={moderateScale(14)} style={styles.closeTitle}>
              {closeTitle}
            </Text>
          )}
        </PressArea>
      }
    >
      <View style={styles.content}>{children}</View>
    </BottomSheet>
  );
});

const styles = StyleSheet.create({
  dimming: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0, 0, 0, 0.6)' },
  // Reversed, so that keys and screen readers come to the content first.
  screen: { flex: 1, flexDirection: 'column-reverse', alignItems: 'center' },
  beside: { flex: 1, alignSelf: 'stretch' },
  sheet: {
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
  closeRow: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: moderateScale(5) },
  closeTitle: { color: theme.textColor.gray, fontFamily: theme.fonts.regular },
  content: { flex: 1 },
});
