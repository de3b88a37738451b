import {
  StyleSheet,
  type ColorValue,
  type StyleProp,
  type TextStyle,
  type ViewStyle,
} from 'react-native';
import { theme, type HeadingTag } from '@/core/theme';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';
import { CheckMark } from './marks';

type Props = {
  isChecked: boolean;
  onClick?: () => void;
  checkBoxColor?: ColorValue;
  rightText?: string;
  leftText?: string;
  textStyle?: StyleProp<TextStyle>;
  textTag?: HeadingTag;
  style?: StyleProp<ViewStyle>;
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
  const renderText = (text: string | undefined) =>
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
      {renderText(leftText)}
      <CheckMark isChecked={!!isChecked} color={checkBoxColor} />
      {renderText(rightText)}
    </PressArea>
  );
};

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  text: { flexShrink: 1, color: theme.textColor.dark, fontFamily: theme.fonts.regular },
});
