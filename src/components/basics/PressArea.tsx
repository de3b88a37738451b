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

/** Everything that can be pressed: fades under the finger, is a button to screen readers and keys. */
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
  const [holdsField, holdField] = useReducer(() => true, false);
  return (
    <FieldInside value={holdField}>
      <Pressable
        role={role}
        // Browsers know no hints.
        accessibilityLabel={
          platform === 'web' && accessibilityHint
            ? `${accessibilityLabel}, ${accessibilityHint}`
            : accessibilityLabel
        }
        accessibilityHint={accessibilityHint}
        {...others}
        {...(holdsField && onlyForFingers)}
        onPress={press}
        onKeyDown={(event) => {
          onKeyDown?.(event);
          // In browsers the renderer handles the space bar for buttons, but not for checkboxes and the like.
          if (platform !== 'web' || event.nativeEvent.key !== ' ' || !ticked.has(role)) return;
          event.preventDefault();
          const isHeld = (event.nativeEvent as { repeat?: boolean }).repeat;
          if (!others.disabled && !isHeld) press?.(event as never);
        }}
        style={({ pressed }) => [style, pressed && { opacity: 0.7 }]}
      >
        {platform === 'web' && !!others.hitSlop && !others.disabled && (
          <Around slop={others.hitSlop} />
        )}
        {children}
      </Pressable>
    </FieldInside>
  );
};

/** Browsers know no `hitSlop`. There, something unseen lies under a small button and around it. */
const Around = ({ slop }: { slop: number | Insets }) => {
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

const ticked = new Set<string>(['checkbox', 'radio', 'switch', 'tab']);

/**
 * A button around a text field would hide the field from keys and screen readers, and browsers would
 * press the button whenever a blank is typed.
 */
const onlyForFingers = {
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
 * Lets a finger or a mouse press anywhere on a row that holds its own control. Screen readers and
 * keys meet only that control, so that a row isn't two buttons to them.
 */
export const PointerPressable = ({ onPress, disabled, style, children }: Props) =>
  onPress && !disabled ? (
    <Pressable
      accessible={false}
      focusable={false}
      tabIndex={-1}
      onPress={() => {
        isPressed = true;
        onPress();
      }}
      style={({ pressed }) => [style, pressed && { opacity: 0.7 }]}
    >
      {children}
    </Pressable>
  ) : (
    <View style={style}>{children}</View>
  );

const PressContext = createContext<(() => void) | undefined>(undefined);

/** Lets a text field tell the press area around it that it is there. */
const FieldInside = PressContext.Provider;

/** For text fields: tells the press area around them, which then is no button of its own. */
export const useRegisterTextField = () => {
  const tell = use(PressContext);
  useLayoutEffect(() => tell?.(), [tell]);
};

/** A field whose typed text becomes a value (a tag) when the typing ends. */
type Field = RefObject<{ finish(): unknown }>;

/** The one that has the keyboard. */
let field: Field | undefined;

export const startTyping = (own: Field) => {
  field = own;
};
export const stopTyping = (own: Field) => {
  if (field === own) field = undefined;
};

/** True inside a field's suggestions: pressing one must not first finish what is typed. */
export const SuggestionContext = createContext(false);

type Press = (event: GestureResponderEvent) => unknown;

let isPressed = false;

/** Whether anything was pressed since the app started. */
export const hasPressed = () => isPressed;

/**
 * On phones a press doesn't take the focus from a text field. So the field's text is turned into its
 * value first, and the press is handed on after the next render: "Save" then saves that value too.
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
      isPressed = true;
      if (isSuggestion || !field) return onPress(event);
      field.current.finish();
      setTimeout(() => latest.current?.(event));
    })
  );
};
