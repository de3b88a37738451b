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
  children?: ReactNode;
};

const CLOSE_DURATION = 200;

/** A sheet that its owner opens and closes; a press beside it or a pull at its handle closes it too. */
export const BottomSheet = ({
  ref,
  height = moderateScale(92),
  openDuration = 250,
  children,
}: Props) => {
  const [isOpen, setOpen] = useState(false);
  /** How far the sheet has risen, from 0 to 1. */
  const [risen] = useState(() => new Animated.Value(0));
  const glide = useGlide();
  const rim = use(SafeAreaInsetsContext)?.bottom ?? 0;

  const rise = useEffectEvent(() => glide(risen, 1, { duration: openDuration }));
  useEffect(() => {
    if (isOpen) rise();
  }, [isOpen]);

  const close = () => glide(risen, 0, { duration: CLOSE_DURATION, onEnd: () => setOpen(false) });

  useImperativeHandle(ref, () => ({
    open() {
      setOpen(true);
      // It may be on its way down.
      if (isOpen) glide(risen, 1, { duration: openDuration });
    },
    close,
  }));

  const letGo = (_: unknown, { dy, vy }: PanResponderGestureState) =>
    dy > height / 3 || vy > 0.5 ? close() : glide(risen, 1, { duration: openDuration });
  const pull = PanResponder.create({
    onStartShouldSetPanResponder: () => true,
    onPanResponderMove: (_, { dy }) => risen.setValue(1 - Math.max(0, dy) / height),
    onPanResponderRelease: letGo,
    onPanResponderTerminate: letGo,
  });

  return (
    <Overlay visible={isOpen} onEscape={close} onBack={close}>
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
          <View {...pull.panHandlers} hitSlop={15} style={styles.handleArea}>
            <View style={styles.handle} />
          </View>
          {children}
        </Animated.View>
        <Pressable style={styles.beside} aria-label={get('CLOSE')} role="button" onPress={close} />
      </KeyboardAvoidingView>
    </Overlay>
  );
};

const styles = StyleSheet.create({
  dimming: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(0, 0, 0, 0.6)' },
  // Reversed, so that keys and screen readers come to the content first.
  screen: { flex: 1, flexDirection: 'column-reverse', alignItems: 'center' },
  beside: { flex: 1, alignSelf: 'stretch', minHeight: 30 },
  sheet: {
    width: '100%',
    maxWidth: 600,
    flexShrink: 1,
    borderTopLeftRadius: 10,
    borderTopRightRadius: 10,
    backgroundColor: theme.colors.white,
    overflow: 'hidden',
  },
  handleArea: {
    alignSelf: 'stretch',
    alignItems: 'center',
    paddingVertical: moderateScale(5),
    userSelect: 'none',
  },
  handle: {
    width: moderateScale(100),
    height: moderateScale(5),
    borderRadius: moderateScale(20),
    backgroundColor: theme.colors.lightGray,
  },
});
