import type { ReactNode } from 'react';
import { Pressable, View, type StyleProp, type ViewStyle } from 'react-native';
import { recordPress } from './hasPressed';

type Props = {
  onPress?: () => void;
  disabled?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/**
 * Makes a whole row pressable by touch and mouse. The keyboard and screen readers only reach the
 * control inside, so that the row isn't two buttons for them.
 */
export const PointerPressable = ({ onPress, disabled, style, children }: Props) =>
  onPress && !disabled ? (
    <Pressable
      accessible={false}
      focusable={false}
      tabIndex={-1}
      onPress={() => {
        recordPress();
        onPress();
      }}
      style={({ pressed }) => [style, pressed && { opacity: 0.7 }]}
    >
      {children}
    </Pressable>
  ) : (
    <View style={style}>{children}</View>
  );
