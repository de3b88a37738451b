import { useEffect, useRef, useState } from 'react';
import { Animated, Pressable, StyleSheet } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { plugInToast } from '@/core/toast';
import { theme } from '@/core/theme';
import { Text } from './Text';
import { useGlide } from './useGlide';

const DURATION = 3500;
const FADE = 180;

/** Draws the toasts of the whole app, one at a time, above the bottom edge. */
export function ToastHost() {
  const { bottom } = useSafeAreaInsets();
  const [text, setText] = useState('');
  const [opacity] = useState(() => new Animated.Value(0));
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const glide = useGlide();
  const hide = () => {
    clearTimeout(timer.current);
    glide(opacity, 0, { duration: FADE, onEnd: () => setText('') });
  };

  useEffect(() => {
    plugInToast((next) => {
      if (!next) return;
      setText(next);
      glide(opacity, 1, { duration: FADE });
      clearTimeout(timer.current);
      timer.current = setTimeout(hide, DURATION);
    });
    return () => {
      clearTimeout(timer.current);
      plugInToast(undefined);
    };
    // oxlint-disable-next-line react/exhaustive-deps -- plugged in once, for the app's life
  }, []);

  if (!text) return null;
  return (
    <Animated.View style={[styles.place, { opacity, bottom: bottom + 24 }]}>
      <Pressable role="alert" aria-live="polite" onPress={hide} style={styles.toast}>
        <Text style={styles.text}>{text}</Text>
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
