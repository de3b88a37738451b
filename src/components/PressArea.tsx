import { Pressable, type PressableProps, type StyleProp, type ViewStyle } from 'react-native';

export type PressAreaProps = Omit<PressableProps, 'style'> & { style?: StyleProp<ViewStyle> };

/** Everything that can be pressed: fades under the finger, is a button to screen readers and keys. */
export const PressArea = ({ style, ...others }: PressAreaProps) => (
  <Pressable
    role="button"
    {...others}
    style={({ pressed }) => [style, pressed && { opacity: 0.7 }]}
  />
);
