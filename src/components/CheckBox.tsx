import {
  StyleSheet,
  type ColorValue,
  type StyleProp,
  type TextStyle,
  type ViewStyle,
} from 'react-native';
import { theme, type HeadingTag } from '@/core/theme';
import { CheckMark } from './CheckMark';
import { PressArea } from './PressArea';
import { Text } from './Text';

type Props = {
  isChecked: boolean;
  onClick?: () => void;
  checkBoxColor?: ColorValue;
  rightText?: string;
  leftText?: string;
  textStyle?: StyleProp<TextStyle>;
  textTag?: HeadingTag;
  style?: StyleProp<ViewStyle>;
  /** For a box whose text stands elsewhere. */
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

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  text: { flexShrink: 1, color: theme.textColor.dark, fontFamily: theme.fonts.regular },
});
