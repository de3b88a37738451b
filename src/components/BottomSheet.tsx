import {
  use,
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
  Pressable,
  StyleSheet,
  View,
  type PanResponderGestureState,
} from 'react-native';
import { SafeAreaInsetsContext } from 'react-native-safe-area-context';
import { EventBus } from '@/core/eventBus';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Overlay } from './Overlay';
import { useGlide } from './useGlide';

export type BottomSheetHandle = { open: () => void; close: () => void };

type Props = {
  ref?: Ref<BottomSheetHandle>;
  height?: number;
  openDuration?: number;
  /** Stands beside the handle, and can be pulled as well. */
  header?: ReactNode;
  /** Somebody has closed it other than by its owner. */
  onLeave?: () => void;
  children?: ReactNode;
};

const CLOSE_DURATION = 200;

/** A sheet that its owner opens and closes; a press beside it or a pull at its handle closes it too. */
export const BottomSheet = ({
  ref,
  height = moderateScale(92),
  openDuration = 250,
  header,
  onLeave,
  children,
}: Props) => {
  /** What was asked for last; on its way down the sheet is still there. */
  const [isOpen, setOpen] = useState(false);
  const [isThere, setThere] = useState(false);
  if (isOpen && !isThere) setThere(true);
  /** How far the sheet has risen, from 0 to 1. */
  const [risen] = useState(() => new Animated.Value(0));
  const glide = useGlide();
  const { top = 0, bottom: rim = 0 } = use(SafeAreaInsetsContext) ?? {};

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
    setOpen(false);
    if (isOpen) onLeave?.();
  };
  const makeWay = useEffectEvent(leave);
  useEffect(() => {
    // What a notification opens would otherwise lie under the sheet.
    const hear = () => makeWay();
    EventBus.on('ON_CLICKED_PUSH_NOTIFICATION', hear);
    return () => EventBus.removeListener('ON_CLICKED_PUSH_NOTIFICATION', hear);
  }, []);
  const letGo = (_: unknown, { dy, vy }: PanResponderGestureState) =>
    dy > height / 3 || vy > 0.5 ? leave() : rise();
  const pull = PanResponder.create({
    onStartShouldSetPanResponder: () => true,
    // Away from what can be pressed in the header.
    onMoveShouldSetPanResponder: (_, { dy }) => dy > 5,
    onPanResponderMove: (_, { dy }) => risen.setValue(1 - Math.max(0, dy) / height),
    onPanResponderRelease: letGo,
    onPanResponderTerminate: letGo,
  });

  return (
    <Overlay visible={isThere} onEscape={leave} onBack={leave}>
      <Animated.View style={[styles.dimming, { opacity: risen }]} />
      <KeyboardAvoidingView behavior="padding" style={styles.screen}>
        <Animated.View
          style={[
            styles.sheet,
            {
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
});
