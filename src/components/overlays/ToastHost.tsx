import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Animated, type LayoutChangeEvent, Pressable, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { theme } from '@/core/theme';
import { plugInToast } from '@/core/toast';
import { contrastEdge } from '../basics/contrast';
import { useIsInFront } from '../basics/inFront';
import { Text } from '../basics/Text';
import { useAnimateTo } from '../basics/useAnimateTo';

const DURATION_MS = 3500;
const FADE_MS = 180;
const TAB_BAR_HEIGHT = 100;

/** Functions that return the height of a screen's button bar, or 0 if the screen isn't in front. */
const barHeights = new Set<() => number>();

/**
 * For a button bar at the bottom of a screen: toasts appear above it. Returns the bar's `onLayout`.
 */
export const useToastsAbove = () => {
  const isInFront = useIsInFront();
  const height = useRef(0);
  const measure = useEffectEvent(() => (isInFront() ? height.current : 0));
  useEffect(() => {
    const getHeight = () => measure();
    barHeights.add(getHeight);
    return () => void barHeights.delete(getHeight);
  }, []);
  return ({ nativeEvent }: LayoutChangeEvent) => {
    height.current = nativeEvent.layout.height;
  };
};

type Toast = {
  text: string;
  bottom: number;
};

export function ToastHost() {
  const [toast, setToast] = useState<Toast>();
  useEffect(() => {
    plugInToast((text) => {
      const barHeight = Math.max(0, ...[...barHeights].map((getHeight) => getHeight()));
      if (text) setToast({ text, bottom: TAB_BAR_HEIGHT + barHeight });
    });
    return () => plugInToast(undefined);
  }, []);
  return toast && <ShownToast toast={toast} onHidden={() => setToast(undefined)} />;
}

function ShownToast({ toast, onHidden }: { toast: Toast; onHidden: () => void }) {
  const { bottom } = useSafeAreaInsets();
  const [opacity] = useState(() => new Animated.Value(0));
  const animateTo = useAnimateTo();
  const fadeIn = useEffectEvent(() => animateTo(opacity, 1, { duration: FADE_MS }));
  const hide = () => animateTo(opacity, 0, { duration: FADE_MS, onEnd: onHidden });
  const hideAfterTimeout = useEffectEvent(hide);

  // If another toast replaces the current one, restart the timer.
  useEffect(() => {
    fadeIn();
    const timer = setTimeout(() => hideAfterTimeout(), DURATION_MS);
    return () => clearTimeout(timer);
  }, [toast]);

  return (
    <Animated.View style={[styles.place, { opacity, bottom: bottom + toast.bottom }]}>
      <Pressable
        {...contrastEdge}
        role="alert"
        aria-live="polite"
        onPress={hide}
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
