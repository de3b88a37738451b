import Feather from '@expo/vector-icons/Feather';
import FontAwesome from '@expo/vector-icons/FontAwesome';
import FontAwesome5 from '@expo/vector-icons/FontAwesome5';
import Ionicons from '@expo/vector-icons/Ionicons';
import MaterialCommunityIcons from '@expo/vector-icons/MaterialCommunityIcons';
import MaterialIcons from '@expo/vector-icons/MaterialIcons';
import type { ComponentType } from 'react';
import type { ColorValue, StyleProp, TextProps, TextStyle } from 'react-native';

const sets = {
  Ionicons,
  Feather,
  FontAwesome,
  FontAwesome5,
  MaterialCommunityIcons,
  MaterialIcons,
};

type Glyph = ComponentType<Omit<Props, 'set'> & TextProps & { solid?: boolean }>;

type Props = {
  /** A name of the set. Ionicons take the older names with "md-" or "ios-" before them as well. */
  name: string;
  set?: keyof typeof sets;
  size?: number;
  color?: ColorValue;
  style?: StyleProp<TextStyle>;
};

/** Icons only accompany words: what a control does stands in its own label. */
export const Icon = ({ name, set: family = 'Ionicons', ...others }: Props) => {
  const Glyph = sets[family] as Glyph;
  return (
    <Glyph
      {...others}
      name={family === 'Ionicons' ? withoutPlatform(name) : name}
      solid={family === 'FontAwesome5' || undefined}
      accessible={false}
      aria-hidden
    />
  );
};

export const withoutPlatform = (name: string) => name.replace(/^(md|ios)-/, '');
