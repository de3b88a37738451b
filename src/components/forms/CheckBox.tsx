import { useEffect, useEffectEvent, useState } from 'react';
import {
  Animated,
  StyleSheet,
  View,
  type ColorValue,
  type StyleProp,
  type TextStyle,
  type ViewStyle,
} from 'react-native';
import { theme, type HeadingTag } from '@/core/theme';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';
import { useAnimateTo } from '../basics/useAnimateTo';

type Props = {
  isChecked: boolean;
  onClick?: () => void;
  checkBoxColor?: ColorValue;
  rightText?: string;
  leftText?: string;
  textStyle?: StyleProp<TextStyle>;
  textTag?: HeadingTag;
  style?: StyleProp<ViewStyle>;
  /** The name for screen readers, if the label isn't part of this component. */
  accessibilityLabel?: string;
};

export const CheckBox = ({
  isChecked,
  onClick,
  checkBoxColor,
  rightText,
  leftText,
  textStyle,
  textTag = 'h5',
  style,
  accessibilityLabel,
}: Props) => {
  const draw = (text: string | undefined) =>
    !!text && (
      <Text tag={textTag} style={[styles.text, textStyle]}>
        {text}
      </Text>
    );
  return (
    <PressArea
      role="checkbox"
      aria-checked={!!isChecked}
      accessibilityLabel={accessibilityLabel}
      onPress={onClick}
      hitSlop={12}
      style={[styles.row, style]}
    >
      {draw(leftText)}
      <CheckMark isChecked={!!isChecked} color={checkBoxColor} />
      {draw(rightText)}
    </PressArea>
  );
};

type CheckMarkProps = { isChecked: boolean; color?: ColorValue };

/** The mark of a checkbox. The row around it handles presses. */
export const CheckMark = ({ isChecked, color = theme.colors.primary }: CheckMarkProps) => (
  <View style={[styles.box, { borderColor: color }, isChecked && { backgroundColor: color }]}>
    {isChecked && <Icon name="checkmark-sharp" size={16} color={theme.colors.white} />}
  </View>
);

type RadioMarkProps = { isSelected: boolean; color?: ColorValue };

/** The mark of a radio button. The row around it handles presses. */
export const RadioMark = ({ isSelected, color = theme.colors.primary }: RadioMarkProps) => {
  const [scale] = useState(() => new Animated.Value(isSelected ? 1 : 0));
  const animateTo = useEffectEvent(useAnimateTo());
  useEffect(() => animateTo(scale, isSelected ? 1 : 0, { duration: 150 }), [isSelected, scale]);

  return (
    <View style={[styles.ring, { borderColor: color }]}>
      <Animated.View style={[styles.dot, { backgroundColor: color, transform: [{ scale }] }]} />
    </View>
  );
};

/** The mark of a switch. The row around it handles presses. */
export const SwitchMark = ({ isOn }: { isOn: boolean }) => (
  <View style={[styles.track, isOn && styles.on]}>
    <View style={styles.knob} />
  </View>
);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  text: { flexShrink: 1, color: theme.textColor.dark, fontFamily: theme.fonts.regular },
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
