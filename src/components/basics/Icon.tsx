import { Text, type ColorValue, type StyleProp, type TextStyle } from 'react-native';
import { Ionicons, type IconSet } from './iconSets';

type Props = {
  /** The name of an icon in `set`. Ionicons can have the older prefixes "md-" and "ios-". */
  name: string;
  set?: IconSet;
  size?: number;
  color?: ColorValue;
  style?: StyleProp<TextStyle>;
};

/** Hidden from screen readers: the control around an icon has a label. */
export const Icon = ({ name, set, size = 12, color = 'black', style }: Props) => {
  const { font, charCodes } = set ?? Ionicons;
  const charCode = charCodes[name.replace(/^(md|ios)-/, '')];
  return (
    <Text
      accessible={false}
      aria-hidden
      selectable={false}
      allowFontScaling={false}
      style={[{ fontSize: size, color }, style, { fontFamily: font, fontWeight: 'normal' }]}
    >
      {charCode ? String.fromCodePoint(charCode) : '?'}
    </Text>
  );
};
