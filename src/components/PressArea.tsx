import { Pressable, type PressableProps, type StyleProp, type ViewStyle } from 'react-native';
import { platform } from '@/platform/device';
import { usePressAfterTyping } from './typedText';

export type PressAreaProps = Omit<PressableProps, 'style'> & { style?: StyleProp<ViewStyle> };

/** Everything that can be pressed: fades under the finger, is a button to screen readers and keys. */
export const PressArea = ({
  style,
  role = 'button',
  onKeyDown,
  onPress,
  ...others
}: PressAreaProps) => {
  const press = usePressAfterTyping(onPress);
  return (
    <Pressable
      role={role}
      {...others}
      onPress={press}
      onKeyDown={(event) => {
        onKeyDown?.(event);
        // In the browser the renderer knows the space bar only for buttons, not for what is ticked.
        if (platform !== 'web' || event.nativeEvent.key !== ' ' || !ticked.has(role)) return;
        event.preventDefault();
        const isHeld = (event.nativeEvent as { repeat?: boolean }).repeat;
        if (!others.disabled && !isHeld) press?.(event as never);
      }}
      style={({ pressed }) => [style, pressed && { opacity: 0.7 }]}
    />
  );
};

const ticked = new Set<string>(['checkbox', 'radio', 'switch', 'tab']);
