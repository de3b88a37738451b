import { useRef, useState } from 'react';
import {
  Keyboard,
  Platform,
  Pressable,
  StyleSheet,
  TextInput as NativeTextInput,
  useWindowDimensions,
  View,
  type StyleProp,
  type TextInputInstance,
  type TextInputProps as NativeTextInputProps,
  type TextStyle,
  type ViewStyle,
} from 'react-native';
import { moderateScale } from '@/core/scaling';
import { colorIn, textColor, theme } from '@/core/theme';
import { platform, minInputFontSize } from '@/platform/device';
import { latinDigits } from '@/platform/digits';
import { useRegisterTextField } from '../basics/PressArea';
import { fontSizeForLine, Text, useInputFontSize } from '../basics/Text';
import { useExposeHandle } from '../basics/useExposeHandle';
import { useShowAboveKeyboard } from './FormScrollView';
import { useRequired } from './required';

/** The estimated width of all margins beside the text: those of the screen and of the field. */
const OUTER_MARGINS = 90;

export type FieldHandle = { focus(): void };

type Props = Omit<
  NativeTextInputProps,
  'value' | 'placeholder' | 'placeholderTextColor' | 'editable' | 'style' | 'onPress'
> & {
  label: string | null;
  /**
   * "stacked" and "float" put the label above the field, "inset" beside it, "placeholder" inside.
   */
  type?: 'stacked' | 'inset' | 'placeholder' | 'float';
  placeholderText?: string;
  required?: boolean;
  value?: string | number | null;
  disabled?: boolean;
  color?: string;
  placeholderTextColor?: string;
  borderColor?: string;
  backgroundColor?: string;
  padding?: number;
  borderRadius?: number;
  labelFontSize?: number;
  customLabelStyle?: StyleProp<TextStyle>;
  inputStyle?: StyleProp<TextStyle>;
  customStyle?: StyleProp<ViewStyle>;
  /**
   * Called when the field is pressed, instead of opening the keyboard. The parent can then focus
   * the field with the handle from `onRef`. Without `onRef`, the whole control is a button.
   */
  onPress?: () => void;
  /** Whether the input itself handles presses. By default, it does so unless `onPress` is set. */
  pointerEvent?: 'auto' | 'none';
  onTouch?: () => void;
  /**
   * Keeps the field from getting the focus when the user presses the label, or when the parent
   * calls `focus()`.
   */
  disableFocus?: boolean;
  errorMessage?: string;
  onRef?: (field: FieldHandle) => void;
};

export const TextInput = ({
  label: givenLabel,
  type = 'stacked',
  placeholderText,
  required,
  value,
  disabled,
  color,
  placeholderTextColor,
  borderColor,
  backgroundColor,
  textAlign,
  padding = 0,
  borderRadius = 0,
  labelFontSize,
  customLabelStyle,
  inputStyle,
  customStyle,
  onPress,
  pointerEvent = onPress ? 'none' : 'auto',
  onTouch,
  disableFocus,
  errorMessage,
  onRef,
  onFocus,
  onBlur,
  onEndEditing,
  onChangeText,
  multiline,
  ...others
}: Props) => {
  const label = givenLabel ?? '';
  const isInset = type === 'inset';
  const [isTyping, setTyping] = useState(false);
  const { isButton, ignoresPresses } = pressModeOf({
    onPress,
    onRef,
    pointerEvent,
    disableFocus,
    disabled,
    isTyping,
  });

  const field = useRef<TextInputInstance>(null);
  const focus = () => {
    if (!disableFocus) field.current?.focus();
  };
  useExposeHandle(onRef, { focus });
  useRegisterTextField();
  const showAboveKeyboard = useShowAboveKeyboard();
  const requiredProps = useRequired(required);

  const colorStyle = { color: textColor(color) };
  const placeholder = placeholderText || (type === 'stacked' ? '' : label);
  const textSize = useInputFontSize();
  const availableWidth = useWindowDimensions().width - OUTER_MARGINS;
  const placeholderSize = multiline
    ? textSize
    : fontSizeForLine(placeholder, textSize, availableWidth);
  const isEmpty = value === '' || value === null;
  const spokenValue = others.secureTextEntry ? undefined : value;

  return (
    <Pressable
      onPress={onPress}
      // A field that opens a picker is a single button for screen readers and the Tab key.
      accessible={isButton}
      tabIndex={isButton ? 0 : -1}
      role={isButton ? 'button' : undefined}
      aria-label={isButton ? [label, spokenValue].filter(Boolean).join(', ') : undefined}
    >
      <View
        style={[
          {
            backgroundColor: colorIn(theme.colors, backgroundColor, 'light'),
            padding: moderateScale(padding),
            borderRadius: moderateScale(borderRadius),
            opacity: disabled ? 0.6 : 1,
            marginTop: moderateScale(5),
          },
          isInset && styles.row,
          customStyle,
          // Also set `pointerEvents` on this parent: Android's text fields ignore their own.
          ignoresPresses && !!onPress && styles.ignoresPresses,
        ]}
      >
        {type !== 'placeholder' && (
          <Text
            onPress={isButton ? undefined : focus}
            fontSize={labelFontSize}
            style={[
              styles.text,
              colorStyle,
              isInset ? styles.insetLabel : styles.label,
              customLabelStyle,
            ]}
          >
            {` ${label} `}
            <Text fontSize={labelFontSize} style={styles.requiredMark}>
              {required ? '*' : ''}
            </Text>{' '}
          </Text>
        )}
        <NativeTextInput
          aria-label={label}
          aria-hidden={isButton}
          returnKeyType={multiline ? undefined : 'done'}
          onSubmitEditing={Keyboard.dismiss}
          underlineColorAndroid="transparent"
          {...requiredProps}
          {...others}
          ref={field}
          onChangeText={
            onChangeText && isNumericKeyboard(others.keyboardType)
              ? (typed) => onChangeText(latinDigits(typed))
              : onChangeText
          }
          onEndEditing={onEndEditing}
          onFocus={(event) => {
            setTyping(true);
            if (multiline) showAboveKeyboard(field);
            onFocus?.(event);
          }}
          onBlur={(event) => {
            setTyping(false);
            if (multiline) showAboveKeyboard(undefined);
            onBlur?.(event);
            // React Native Web never calls `onEndEditing`: call it here, when the field loses the
            // focus.
            if (platform === 'web') onEndEditing?.(event as never);
          }}
          multiline={multiline}
          value={value === undefined ? undefined : String(value ?? '')}
          placeholder={placeholder || undefined}
          placeholderTextColor={colorIn(theme.textColor, placeholderTextColor, 'gray')}
          editable={!disabled && !isButton}
          pointerEvents={ignoresPresses ? 'none' : 'auto'}
          tabIndex={isButton ? -1 : 0}
          // Called on every touch and click. Returning `false` lets the input handle it.
          onStartShouldSetResponderCapture={() => {
            onTouch?.();
            return false;
          }}
          style={[
            styles.text,
            styles.field,
            colorStyle,
            {
              borderColor: colorIn(theme.colors, borderColor, 'gray'),
              borderRadius: moderateScale(borderRadius),
              fontSize: isEmpty ? Math.max(placeholderSize, minInputFontSize) : textSize,
              textAlign: type === 'placeholder' || isInset ? textAlign : 'left',
            },
            multiline && styles.multiline,
            isInset && [styles.insetField, { flex: label.length > 10 ? 1 : 3 }],
            inputStyle,
          ]}
        />
      </View>
      {!!errorMessage && (
        <Text role="alert" fontSize={theme.fontSizes.s.h2} style={[styles.text, styles.error]}>
          {errorMessage}
        </Text>
      )}
    </Pressable>
  );
};

type PressModeOptions = Pick<
  Props,
  'onPress' | 'onRef' | 'pointerEvent' | 'disableFocus' | 'disabled'
> & { isTyping: boolean };

const pressModeOf = (options: PressModeOptions) => {
  const { onPress, onRef, pointerEvent, disableFocus, disabled, isTyping } = options;
  const isFocusedByParent = !!onPress && !!onRef && !disableFocus && !disabled;
  return {
    /** The whole control is one button, which calls `onPress`. */
    isButton: pointerEvent === 'none' && !!onPress && !isFocusedByParent,
    // While the user types, the input handles presses itself, to move the caret. Before that, they
    // must reach the control around it. On the web, they always reach both.
    ignoresPresses:
      pointerEvent === 'none' && !(isFocusedByParent && (isTyping || platform === 'web')),
  };
};

/**
 * Whether the keyboard is for numbers. Users can type digits of their own script on it, such as
 * Arabic ones, which `latinDigits` converts.
 */
const isNumericKeyboard = (type = '') => /pad$|^num/.test(type);

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  ignoresPresses: { pointerEvents: 'none' },
  label: { paddingBottom: 3 },
  text: { fontFamily: theme.fonts.regular },
  insetLabel: {
    flex: 1,
    paddingTop: moderateScale(Platform.select({ ios: 0, android: 15, default: 8 })),
  },
  // Without `minWidth`, browsers make the input so wide that the label has too little room.
  insetField: { minWidth: 0, paddingBottom: moderateScale(2) },
  requiredMark: { color: theme.colors.danger },
  field: {
    minHeight: 44,
    borderWidth: 1,
    padding: moderateScale(10),
    outlineColor: theme.colors.primary,
    // Show an ellipsis at the end of a long text, as native inputs do.
    ...Platform.select({ web: { textOverflow: 'ellipsis' } as object }),
  },
  multiline: { height: 100, textAlignVertical: 'top' },
  error: { color: 'red', maxWidth: '95%', marginTop: moderateScale(3) },
});
