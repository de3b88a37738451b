import { memo, useEffect, useState } from 'react';
import { Animated, Easing, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { useReducedMotion } from '@/platform/motion';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { platform } from '@/platform/device';
import { green } from './green';

type Props = {
  animating: boolean;
  /** Runs along a whole edge instead of standing as one short line. */
  isFullWidth?: boolean;
  style?: StyleProp<ViewStyle>;
};

/** A line that fills and empties as long as something goes on. */
export const ProgressLine = memo(
  function ProgressLine({ animating, isFullWidth, style }: Props) {
    const [filled] = useState(() => new Animated.Value(0));
    const isStill = useReducedMotion();

    useEffect(() => {
      if (!animating) return;
      const to = (toValue: number) =>
        Animated.timing(filled, {
          toValue,
          duration: 800,
          easing: Easing.linear,
          useNativeDriver: platform !== 'web',
        });
      const cycle = Animated.loop(Animated.sequence([to(1), to(0)]));
      if (isStill) filled.setValue(1);
      else cycle.start();
      return () => {
        cycle.stop();
        filled.setValue(0);
      };
    }, [animating, filled, isStill]);

    return (
      <View aria-hidden style={[styles.track, isFullWidth ? styles.edge : styles.short, style]}>
        <Animated.View style={[styles.fill, { transform: [{ scaleX: filled }] }]}>
          <Animated.View style={[styles.fullColor, { opacity: filled }]} />
        </Animated.View>
      </View>
    );
  },
  (before, after) => before.animating === after.animating,
);

const styles = StyleSheet.create({
  track: { backgroundColor: 'rgba(35, 31, 32, 0.16)', overflow: 'hidden' },
  edge: { width: '100%', height: moderateScale(4) },
  short: {
    width: moderateScale(109),
    flexShrink: 1,
    height: moderateScale(6),
    borderRadius: moderateScale(3),
  },
  fill: { flex: 1, transformOrigin: 'left', backgroundColor: theme.colors.danger },
  // Fades in over the first colour, so that the system can run the whole movement by itself.
  fullColor: { flex: 1, backgroundColor: green },
});
