import { Animated } from 'react-native';
import { platform } from '@/platform/device';
import { useReducedMotion } from '@/platform/motion';

type Options = { duration: number; delay?: number; onEnd?: () => void };

/**
 * Returns a function that animates a value, or sets it at once if the user prefers reduced motion.
 */
export function useAnimateTo() {
  const prefersReducedMotion = useReducedMotion();
  return (value: Animated.Value, toValue: number, { duration, delay, onEnd }: Options) =>
    Animated.timing(value, {
      toValue,
      delay,
      duration: prefersReducedMotion ? 0 : duration,
      useNativeDriver: platform !== 'web',
    }).start(({ finished }) => finished && onEnd?.());
}
