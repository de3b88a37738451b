import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Animated, type LayoutChangeEvent, Pressable, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { theme } from '@/core/theme';
import { plugInToast } from '@/core/toast';
import { Text } from '../basics/Text';
import { useAnimateTo } from '../basics/useAnimateTo';
import { useIsInFront } from './keys';

const DURATION = 3500;
const FADE = 180;
/** High enough to leave the tab bar free. */
const ABOVE_TABS = 100;

/** How high those bars are that stand at the bottom of the screen in front. */
const bars = new Set<() => number>();

/** For a bar with buttons at the bottom of a screen: its `onLayout`, by which toasts float above it. */
export const useToastsAbove = () => {
  const isInFront = useIsInFront();
  const height = useRef(0);
  const measure = useEffectEvent(() => (isInFront() ? height.current : 0));
  useEffect(() => {
    const own = () => measure();
    bars.add(own);
    return () => void bars.delete(own);
  }, []);
  return ({ nativeEvent }: LayoutChangeEvent) => {
    height.current = nativeEvent.layout.height;
  };
};

type Toast = { text: string; above: number };

/** Draws the toasts of the whole app, one at a time, above the bottom edge. */
export function ToastHost() {
  const [toast, setToast] = useState<Toast>();
  useEffect(() => {
    plugInToast((text) => {
      const above = ABOVE_TABS + Math.max(0, ...[...bars].map((height) => height()));
      if (text) setToast({ text, above });
    });
    return () => plugInToast(undefined);
  }, []);
  return toast && <ShownToast toast={toast} onHidden={() => setToast(undefined)} />;
}

function ShownToast({ toast, onHidden }: { toast: Toast; onHidden: () => void }) {
  const { bottom } = useSafeAreaInsets();
  const [opacity] = useState(() => new Animated.Value(0));
  const glide = useAnimateTo();
  const show = useEffectEvent(() => glide(opacity, 1, { duration: FADE }));
  const hide = useEffectEvent(() => glide(opacity, 0, { duration: FADE, onEnd: onHidden }));

  // A new toast replaces the one before and is shown for its full time.
  useEffect(() => {
    show();
    const timer = setTimeout(() => hide(), DURATION);
    return () => clearTimeout(timer);
  }, [toast]);

  return (
    <Animated.View style={[styles.place, { opacity, bottom: bottom + toast.above }]}>
      <Pressable
        role="alert"
        aria-live="polite"
        onPress={() => glide(opacity, 0, { duration: FADE, onEnd: onHidden })}
        style={styles.toast}
      >
        <Text style={styles.text}>{toast.text}</Text>
      </Pressable>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', left: 24, right: 24, alignItems: 'center' },
  toast: {
    maxWidth: 480,
    paddingVertical: 14,
    paddingHorizontal: 20,
    borderRadius: 10,
    backgroundColor: theme.colors.dusky,
  },
  text: { color: theme.colors.white, fontFamily: theme.fonts.regular, textAlign: 'center' },
});
