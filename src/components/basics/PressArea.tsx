import { createContext, use, useLayoutEffect, useReducer, type ReactNode, type Ref } from 'react';
import {
  Pressable,
  View,
  type HostInstance,
  type Insets,
  type PressableProps,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import { platform } from '@/platform/device';
import { ignoreDoubleTap } from '../overlays/doubleTaps';
import { usePressAfterTyping } from './pressAfterTyping';

export type PressAreaProps = Omit<PressableProps, 'style' | 'children'> & {
  ref?: Ref<HostInstance>;
  /**
   * For buttons that remove an entry: a double tap would otherwise also press what moves to its
   * place, such as the button that removes the next entry.
   */
  removesEntry?: boolean;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

type KeyDownHandler = NonNullable<PressableProps['onKeyDown']>;

/**
 * The base of everything that can be pressed. It fades while pressed, and is a button for screen
 * readers and the keyboard.
 */
export const PressArea = ({
  style,
  role = 'button',
  disabled,
  hitSlop,
  removesEntry,
  onKeyDown,
  onPress,
  accessibilityLabel,
  accessibilityHint,
  children,
  ...others
}: PressAreaProps) => {
  const remove: typeof onPress = (event) => {
    ignoreDoubleTap();
    onPress?.(event);
  };
  const press = usePressAfterTyping(removesEntry ? remove : onPress);
  const [hasTextField, registerTextField] = useReducer(() => true, false);

  // React Native Web handles the space bar only for buttons: also handle it for checkboxes and
  // tabs.
  const pressWithSpaceBar: KeyDownHandler = (event) => {
    if (platform !== 'web' || event.nativeEvent.key !== ' ' || !rolesWithSpaceBar.has(role)) return;
    event.preventDefault();
    const isHeld = (event.nativeEvent as { repeat?: boolean }).repeat;
    if (!disabled && !isHeld) press?.(event as never);
  };

  return (
    <TextFieldContext value={registerTextField}>
      <Pressable
        role={role}
        // Browsers don't support accessibility hints: append the hint to the label.
        accessibilityLabel={
          platform === 'web' && accessibilityHint
            ? `${accessibilityLabel}, ${accessibilityHint}`
            : accessibilityLabel
        }
        accessibilityHint={accessibilityHint}
        disabled={disabled}
        hitSlop={hitSlop}
        {...others}
        {...(hasTextField && pointerOnly)}
        onPress={press}
        onKeyDown={(event) => {
          onKeyDown?.(event);
          pressWithSpaceBar(event);
        }}
        style={({ pressed }) => [style, pressed && { opacity: 0.7 }]}
      >
        {platform === 'web' && !!hitSlop && !disabled && <HitSlop slop={hitSlop} />}
        {children}
      </Pressable>
    </TextFieldContext>
  );
};

const rolesWithSpaceBar = new Set<string>(['checkbox', 'radio', 'switch', 'tab']);

/** React Native Web ignores `hitSlop`: this invisible view enlarges the area instead. */
const HitSlop = ({ slop }: { slop: number | Insets }) => {
  const {
    top = 0,
    right = 0,
    bottom = 0,
    left = 0,
  } = typeof slop === 'number' ? { top: slop, right: slop, bottom: slop, left: slop } : slop;
  return (
    <View
      style={{ position: 'absolute', top: -top, right: -right, bottom: -bottom, left: -left }}
    />
  );
};

/**
 * Props for a press area around a text field, which only handles touch and mouse. As a button, it
 * would hide the field from the keyboard and from screen readers, and browsers would press it
 * whenever the user types a space.
 */
const pointerOnly = {
  role: undefined,
  accessible: false,
  focusable: false,
  tabIndex: -1,
} as const;

const TextFieldContext = createContext<(() => void) | undefined>(undefined);

export const useRegisterTextField = () => {
  const register = use(TextFieldContext);
  useLayoutEffect(() => register?.(), [register]);
};
