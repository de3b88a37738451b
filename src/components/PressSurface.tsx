import { Pressable, View, type StyleProp, type ViewStyle } from 'react-native';
import type { ReactNode } from 'react';

type Props = {
  onPress?: () => void;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/**
 * Lets a finger or a mouse press anywhere on a row that holds its own control. Screen readers and
 * keys meet only that control, so that a row isn't two buttons to them.
 */
export const PressSurface = ({ onPress, disabled, style, children }: Props) =>
  onPress && !disabled ? (
    <Pressable
      accessible={false}
      focusable={false}
      tabIndex={-1}
      onPress={onPress}
      style={({ pressed }) => [style, pressed && { opacity: 0.7 }]}
    >
      {children}
    </Pressable>
  ) : (
    <View style={style}>{children}</View>
  );
