import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentType } from 'react';
import type { ColorValue, StyleProp, TextProps, TextStyle } from 'react-native';

type Props = {
  /** A name of the set. Ionicons take the older names with "md-" or "ios-" before them as well. */
  name: string;
  /** Another set of the icon package; a screen that shows none of it needn't load it. */
  set?: ComponentType<any>;
  /** The filled variant, where the set has two. */
  solid?: boolean;
  size?: number;
  color?: ColorValue;
  style?: StyleProp<TextStyle>;
};

type Glyph = ComponentType<Omit<Props, 'set'> & TextProps>;

/** An icon, hidden from screen readers: the control around it has a label. */
export const Icon = ({ name, set, ...others }: Props) => {
  const Glyph: Glyph = set ?? (Ionicons as Glyph);
  return (
    <Glyph {...others} name={set ? name : withoutPlatform(name)} accessible={false} aria-hidden />
  );
};

const withoutPlatform = (name: string) => name.replace(/^(md|ios)-/, '');
