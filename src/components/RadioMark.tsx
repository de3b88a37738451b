import { useEffect, useEffectEvent, useState } from 'react';
import { Animated, StyleSheet, View, type ColorValue } from 'react-native';
import { theme } from '@/core/theme';
import { useGlide } from './useGlide';

type Props = { isSelected: boolean; color?: ColorValue };

/** The round mark of a single choice. The row that it stands in is what can be pressed. */
export const RadioMark = ({ isSelected, color = theme.colors.primary }: Props) => {
  const [scale] = useState(() => new Animated.Value(isSelected ? 1 : 0));
  const glide = useEffectEvent(useGlide());
  useEffect(() => glide(scale, isSelected ? 1 : 0, { duration: 150 }), [isSelected, scale]);

  return (
    <View style={[styles.ring, { borderColor: color }]}>
      <Animated.View style={[styles.dot, { backgroundColor: color, transform: [{ scale }] }]} />
    </View>
  );
};

const styles = StyleSheet.create({
  ring: {
    width: 20,
    height: 20,
    borderRadius: 10,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
  },
  dot: { width: 15, height: 15, borderRadius: 7.5 },
});
