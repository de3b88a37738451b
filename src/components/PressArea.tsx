import { useReducer } from 'react';
import { Pressable, type PressableProps, type StyleProp, type ViewStyle } from 'react-native';
import { platform } from '@/platform/device';
import { FieldInside } from './fieldInside';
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
  const [holdsField, holdField] = useReducer(() => true, false);
  return (
    <FieldInside value={holdField}>
      <Pressable
        role={role}
        {...others}
        {...(holdsField && onlyForFingers)}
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
    </FieldInside>
  );
};

const ticked = new Set<string>(['checkbox', 'radio', 'switch', 'tab']);

/**
 * A button around a field would keep that from keys and screen readers, and browsers press it at every
 * blank that is typed inside.
 */
const onlyForFingers = {
  role: undefined,
  accessible: false,
  focusable: false,
  tabIndex: -1,
} as const;
