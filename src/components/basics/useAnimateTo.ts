import { Animated } from 'react-native';
import { platform } from '@/platform/device';
import { useReducedMotion } from '@/platform/motion';

type Options = { duration: number; delay?: number; onEnd?: () => void };

/** Moves a value to another one, at once where the system asks for less motion. */
export function useAnimateTo() {
  const isStill = useReducedMotion();
  return (value: Animated.Value, toValue: number, { duration, delay, onEnd }: Options) =>
    Animated.timing(value, {
      toValue,
      delay,
      duration: isStill ? 0 : duration,
      useNativeDriver: platform !== 'web',
    }).start(({ finished }) => finished && onEnd?.());
}
