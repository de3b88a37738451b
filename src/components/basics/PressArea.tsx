import {
  createContext,
  use,
  useLayoutEffect,
  useReducer,
  useRef,
  type ReactNode,
  type RefObject,
} from 'react';
import {
  Pressable,
  View,
  type GestureResponderEvent,
  type Insets,
  type PressableProps,
  type StyleProp,
  type ViewStyle,
} from 'react-native';
import { platform } from '@/platform/device';

export type PressAreaProps = Omit<PressableProps, 'style' | 'children'> & {
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/**
 * The base of everything that can be pressed. It fades while pressed, and is a button for screen
 * readers and the keyboard.
 */
export const PressArea = ({
  style,
  role = 'button',
  onKeyDown,
  onPress,
  accessibilityLabel,
  accessibilityHint,
  children,
  ...others
}: PressAreaProps) => {
  const press = usePressAfterTyping(onPress);
  const [hasTextField, registerTextField] = useReducer(() => true, false);
  return (
    <TextFieldContext value={registerTextField}>
      <Pressable
        role={role}
        // Browsers don't support hints: append the hint to the label.
        accessibilityLabel={
          platform === 'web' && accessibilityHint
            ? `${accessibilityLabel}, ${accessibilityHint}`
            : accessibilityLabel
        }
        accessibilityHint={accessibilityHint}
        {...others}
        {...(hasTextField && pointerOnly)}
        onPress={press}
        onKeyDown={(event) => {
          onKeyDown?.(event);
          // Handle the space bar for roles such as checkboxes: React Native Web only does so for
          // buttons.
          if (platform !== 'web' || event.nativeEvent.key !== ' ' || !rolesWithSpaceKey.has(role))
            return;
          event.preventDefault();
          const isHeld = (event.nativeEvent as { repeat?: boolean }).repeat;
          if (!others.disabled && !isHeld) press?.(event as never);
        }}
        style={({ pressed }) => [style, pressed && { opacity: 0.7 }]}
      >
        {platform === 'web' && !!others.hitSlop && !others.disabled && (
          <HitSlop slop={others.hitSlop} />
        )}
        {children}
      </Pressable>
    </TextFieldContext>
  );
};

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

const rolesWithSpaceKey = new Set<string>(['checkbox', 'radio', 'switch', 'tab']);

/**
 * Props of a press area around a text field. It only handles touch and mouse: as a button, it would
 * hide the field from the keyboard and from screen readers, and browsers would press it whenever
 * the user types a space.
 */
const pointerOnly = {
  role: undefined,
  accessible: false,
  focusable: false,
  tabIndex: -1,
} as const;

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
        wasPressed = true;
        onPress();
      }}
      style={({ pressed }) => [style, pressed && { opacity: 0.7 }]}
    >
      {children}
    </Pressable>
  ) : (
    <View style={style}>{children}</View>
  );

/** Called by a text field to tell the press area around it that it contains one. */
const TextFieldContext = createContext<(() => void) | undefined>(undefined);

/** Each text field calls this, so that the press area around it only handles touch and mouse. */
export const useRegisterTextField = () => {
  const register = use(TextFieldContext);
  useLayoutEffect(() => register?.(), [register]);
};

/** A field that turns typed text into a value (a tag) when the user has finished typing. */
type Field = RefObject<{ finish(): unknown }>;

let focusedField: Field | undefined;

export const startTyping = (field: Field) => {
  focusedField = field;
};
export const stopTyping = (field: Field) => {
  if (focusedField === field) focusedField = undefined;
};

/**
 * True inside a field's list of suggestions. A press on a suggestion replaces the typed text. Other
 * presses first turn that text into a value.
 */
export const SuggestionContext = createContext(false);

type Press = (event: GestureResponderEvent) => unknown;

let wasPressed = false;

/** Whether anything was pressed since the app started. */
export const hasPressed = () => wasPressed;

/**
 * Returns a press handler that first turns the typed text of the focused field into a value, and
 * calls `onPress` after the next render: "Save" then includes that value. Needed on native, where a
 * press doesn't take the focus from a text field.
 */
const usePressAfterTyping = (onPress: Press | undefined): Press | undefined => {
  const isSuggestion = use(SuggestionContext);
  const latest = useRef(onPress);
  useLayoutEffect(() => {
    latest.current = onPress;
  });
  return (
    onPress &&
    ((event) => {
      wasPressed = true;
      if (isSuggestion || !focusedField) return onPress(event);
      focusedField.current.finish();
      setTimeout(() => latest.current?.(event));
    })
  );
};
