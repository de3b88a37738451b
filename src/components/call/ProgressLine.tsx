/*
 * Draws a line that fills from the left and empties again while `animating` is true, and that
 * stays empty otherwise. A single animated value between 0 and 1 drives both the length and the
 * colour, so the two stay in step.
 */
import { memo, useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { platform } from '@/platform/device';
import { useReducedMotion } from '@/platform/motion';
import { SUCCESS_COLOR } from './callStyles';

type Props = {
  animating: boolean;
  isFullWidth?: boolean;
  style?: StyleProp<ViewStyle>;
};

/**
 * The comparison at the end looks at `animating` alone. A new `style` object therefore causes no
 * render, but a change of `style` or `isFullWidth` only shows when `animating` changes too.
 */
export const ProgressLine = memo(
  function ProgressLine({ animating, isFullWidth, style }: Props) {
    // The initializer creates the value once for each mounted line, so that renders don't restart
    // the animation.
    const [progress] = useState(() => new Animated.Value(0));
    const prefersReducedMotion = useReducedMotion();

    useEffect(() => {
      if (!animating) return;
      const animateTo = (toValue: number) =>
        Animated.timing(progress, {
          toValue,
          duration: 800,
          easing: Easing.linear,
          useNativeDriver: platform !== 'web',
        });
      // 800 ms in each direction: a full cycle takes 1.6 seconds.
      const cycle = Animated.loop(Animated.sequence([animateTo(1), animateTo(0)]));
      // With reduced motion the line stands full, which still sets it apart from the empty lines
      // of other steps.
      if (prefersReducedMotion) progress.setValue(1);
      else cycle.start();
      // Without the reset to 0, the line would stay filled up to where the animation stopped.
      return () => {
        cycle.stop();
        progress.setValue(0);
      };
    }, [animating, progress, prefersReducedMotion]);

    return (
      <View
        aria-hidden
        style={[styles.track, isFullWidth ? styles.fullWidth : styles.short, style]}
      >
        <Animated.View style={[styles.fill, { transform: [{ scaleX: progress }] }]}>
          <Animated.View style={[styles.fullColor, { opacity: progress }]} />
        </Animated.View>
      </View>
    );
  },
  (before, after) => before.animating === after.animating,
);

const styles = StyleSheet.create({
  track: { backgroundColor: 'rgba(35, 31, 32, 0.16)', overflow: 'hidden' },
  fullWidth: { width: '100%', height: moderateScale(4) },
  short: {
    width: moderateScale(109),
    flexShrink: 1,
    height: moderateScale(6),
    borderRadius: moderateScale(3),
  },
  fill: { flex: 1, transformOrigin: 'left', backgroundColor: theme.colors.danger },
  // To change the colour, a second line fades in over the first: the native driver can animate
  // opacity, but not colours.
  fullColor: { flex: 1, backgroundColor: SUCCESS_COLOR },
});
