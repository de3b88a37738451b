import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { Animated, type LayoutChangeEvent, Pressable, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { theme } from '@/core/theme';
import { plugInToast } from '@/core/toast';
import { useIsInFront } from '../basics/inFront';
import { Text } from '../basics/Text';
import { useAnimateTo } from '../basics/useAnimateTo';

const DURATION_MS = 3500;
const FADE_MS = 180;
/** The space that toasts leave free for the tab bar. */
const TAB_BAR_HEIGHT = 100;

/**
 * Functions that return the heights of the button bars at the bottom of open screens, or 0 for a
 * screen that isn't in front.
 */
const barHeights = new Set<() => number>();

/**
 * Makes toasts appear above a button bar at the bottom of a screen. Returns the `onLayout` for the
 * bar.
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

type Toast = { text: string; above: number };

/** Shows the toasts of the app, one at a time. */
export function ToastHost() {
  const [toast, setToast] = useState<Toast>();
  useEffect(() => {
    plugInToast((text) => {
      const above = TAB_BAR_HEIGHT + Math.max(0, ...[...barHeights].map((height) => height()));
      if (text) setToast({ text, above });
    });
    return () => plugInToast(undefined);
  }, []);
  return toast && <ShownToast toast={toast} onHidden={() => setToast(undefined)} />;
}

function ShownToast({ toast, onHidden }: { toast: Toast; onHidden: () => void }) {
  const { bottom } = useSafeAreaInsets();
  const [opacity] = useState(() => new Animated.Value(0));
  const animateTo = useAnimateTo();
  const show = useEffectEvent(() => animateTo(opacity, 1, { duration: FADE_MS }));
  const hide = useEffectEvent(() => animateTo(opacity, 0, { duration: FADE_MS, onEnd: onHidden }));

  // A new toast replaces the current one, and is shown for the full time.
  useEffect(() => {
    show();
    const timer = setTimeout(() => hide(), DURATION_MS);
    return () => clearTimeout(timer);
  }, [toast]);

  return (
    <Animated.View style={[styles.place, { opacity, bottom: bottom + toast.above }]}>
      <Pressable
        role="alert"
        aria-live="polite"
        onPress={() => animateTo(opacity, 0, { duration: FADE_MS, onEnd: onHidden })}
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
