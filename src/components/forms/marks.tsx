import { useEffect, useEffectEvent, useState } from 'react';
import { Animated, StyleSheet, View, type ColorValue } from 'react-native';
import { theme } from '@/core/theme';
import { contrastEdge, contrastFill } from '../basics/contrast';
import { Icon } from '../basics/Icon';
import { useAnimateTo } from '../basics/useAnimateTo';

// These marks only show a state. The row or button around them handles presses.

type CheckMarkProps = { isChecked: boolean; color?: ColorValue };

export const CheckMark = ({ isChecked, color = theme.colors.primary }: CheckMarkProps) => (
  <View style={[styles.box, { borderColor: color }, isChecked && { backgroundColor: color }]}>
    {isChecked && <Icon name="checkmark-sharp" size={16} color={theme.colors.white} />}
  </View>
);

type RadioMarkProps = { isSelected: boolean; color?: ColorValue };

export const RadioMark = ({ isSelected, color = theme.colors.primary }: RadioMarkProps) => {
  const [scale] = useState(() => new Animated.Value(isSelected ? 1 : 0));
  const animateTo = useEffectEvent(useAnimateTo());
  useEffect(() => animateTo(scale, isSelected ? 1 : 0, { duration: 150 }), [isSelected, scale]);

  return (
    <View style={[styles.ring, { borderColor: color }]}>
      <Animated.View
        {...contrastFill}
        style={[styles.dot, { backgroundColor: color, transform: [{ scale }] }]}
      />
    </View>
  );
};

export const SwitchMark = ({ isOn }: { isOn: boolean }) => (
  <View {...contrastEdge} style={[styles.track, isOn && styles.on]}>
    <View {...contrastFill} style={styles.knob} />
  </View>
);

const styles = StyleSheet.create({
  box: {
    width: 20,
    height: 20,
    borderRadius: 4,
    borderWidth: 1.5,
    alignItems: 'center',
    justifyContent: 'center',
  },
  ring: {
    width: 20,
    height: 20,
    borderRadius: 10,
    borderWidth: 1,
    alignItems: 'center',
    justifyContent: 'center',
  },
  dot: { width: 15, height: 15, borderRadius: 7.5 },
  track: {
    width: 46,
    height: 28,
    padding: 3,
    borderRadius: 14,
    backgroundColor: theme.colors.iron,
    alignItems: 'flex-start',
  },
  on: { backgroundColor: theme.colors.primary, alignItems: 'flex-end' },
  knob: { width: 22, height: 22, borderRadius: 11, backgroundColor: theme.colors.white },
});
