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
import { theme } from '@/core/theme';
import { platform, minInputFontSize } from '@/platform/device';
import { latinDigits } from '@/platform/digits';
import { useRegisterTextField } from '../basics/PressArea';
import { fontSizeForLine, Text, useInputFontSize } from '../basics/Text';
import { useExposeHandle } from '../basics/useExposeHandle';
import { useRequired } from './required';

const { colors, textColor } = theme;

/** The entry of that name; anything else, a colour's value included, gives the usual one. */
const named = (table: Record<string, string>, name: string | undefined, usual: string) =>
  table[name && Object.hasOwn(table, name) ? name : usual];

/** Phones show these keyboards with the digits of their language. */
const isNumber = (keyboard = '') => /pad$|^num/.test(keyboard);

/** At the sides of a field and of its page. */
const MARGINS = 90;

/** What an owner can do with its field. */
export type FieldHandle = { focus(): void };

type Props = Omit<
  NativeTextInputProps,
  'value' | 'placeholder' | 'placeholderTextColor' | 'editable' | 'style' | 'onPress'
> & {
  label: string | null;
  /** The label above the field, beside it, or as its placeholder. */
  type?: 'stacked' | 'inset' | 'placeholder' | 'float';
  placeholderText?: string;
  required?: boolean;
  value?: string | number | null;
  disabled?: boolean;
  /** Names of the theme's text colours. */
  color?: string;
  placeholderTextColor?: string;
  /** Names of the theme's colours. */
  borderColor?: string;
  backgroundColor?: string;
  padding?: number;
  borderRadius?: number;
  labelFontSize?: number;
  customLabelStyle?: StyleProp<TextStyle>;
  inputStyle?: StyleProp<TextStyle>;
  customStyle?: StyleProp<ViewStyle>;
  /**
   * Called by a press on the field, which then opens no keyboard by itself. An owner that took the field
   * by `onRef` may focus it, to type; without that the whole control is a button.
   */
  onPress?: () => void;
  /** Overrules whether the field itself takes presses; without it, it does unless `onPress` is there. */
  pointerEvent?: 'auto' | 'none';
  onTouch?: () => void;
  /** The field can't be given the keyboard, neither by its label nor by its owner. */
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
  const typedSize = useInputFontSize();
  const room = useWindowDimensions().width - MARGINS;
  const field = useRef<TextInputInstance>(null);
  const focus = () => {
    if (!disableFocus) field.current?.focus();
  };
  useExposeHandle(onRef, { focus });
  useRegisterTextField();
  const saysRequired = useRequired(required);
  const [isTyping, setTyping] = useState(false);

  const inset = type === 'inset';
  const ownColor = { color: named(textColor, color, 'dark') };
  const isFocusedByOwner = !!onPress && !!onRef && !disableFocus && !disabled;
  const isButton = pointerEvent === 'none' && !!onPress && !isFocusedByOwner;
  // Who types already may press to put the caret elsewhere. In browsers a press on the field reaches the
  // control around it as well, and needn't pass it by.
  const pressesPass =
    pointerEvent === 'none' && !(isFocusedByOwner && (isTyping || platform === 'web'));
  const hint = placeholderText || (type === 'stacked' ? '' : label);
  const isEmpty = value === '' || value === null;
  const hintSize = multiline ? typedSize : fontSizeForLine(hint, typedSize, room);
  const said = others.secureTextEntry ? undefined : value;

  return (
    <Pressable
      onPress={onPress}
      // Only a control that acts as one button is one stop for screen readers and the Tab key.
      accessible={isButton}
      tabIndex={isButton ? 0 : -1}
      role={isButton ? 'button' : undefined}
      aria-label={isButton ? [label, said].filter(Boolean).join(', ') : undefined}
    >
      <View
        style={[
          {
            backgroundColor: named(colors, backgroundColor, 'light'),
            padding: moderateScale(padding),
            borderRadius: moderateScale(borderRadius),
            opacity: disabled ? 0.6 : 1,
            marginTop: moderateScale(5),
          },
          inset && styles.row,
          customStyle,
          // Android's fields know no `pointerEvents`, and would take the press themselves.
          pressesPass && !!onPress && styles.passed,
        ]}
      >
        {type !== 'placeholder' && (
          <Text
            onPress={isButton ? undefined : focus}
            fontSize={labelFontSize}
            style={[
              styles.text,
              ownColor,
              inset ? styles.insetLabel : styles.label,
              customLabelStyle,
            ]}
          >
            {` ${label} `}
            <Text fontSize={labelFontSize} style={styles.mark}>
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
          {...saysRequired}
          {...others}
          ref={field}
          onChangeText={
            onChangeText && isNumber(others.keyboardType)
              ? (typed) => onChangeText(latinDigits(typed))
              : onChangeText
          }
          onEndEditing={onEndEditing}
          onFocus={(event) => {
            setTyping(true);
            onFocus?.(event);
          }}
          onBlur={(event) => {
            setTyping(false);
            onBlur?.(event);
            // The browser's renderer tells of no end of editing.
            if (platform === 'web') onEndEditing?.(event as never);
          }}
          multiline={multiline}
          value={value === undefined ? undefined : String(value ?? '')}
          placeholder={hint || undefined}
          placeholderTextColor={named(textColor, placeholderTextColor, 'gray')}
          editable={!disabled && !isButton}
          pointerEvents={pressesPass ? 'none' : 'auto'}
          tabIndex={isButton ? -1 : 0}
          // Called for fingers and mice alike. Returning false leaves the touch to the field.
          onStartShouldSetResponderCapture={() => {
            onTouch?.();
            return false;
          }}
          style={[
            styles.text,
            styles.field,
            ownColor,
            {
              borderColor: named(colors, borderColor, 'gray'),
              borderRadius: moderateScale(borderRadius),
              fontSize: isEmpty ? Math.max(hintSize, minInputFontSize) : typedSize,
              textAlign: type === 'placeholder' || inset ? textAlign : 'left',
            },
            multiline && styles.multiline,
            inset && [styles.insetField, { flex: label.length > 10 ? 1 : 3 }],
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

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  passed: { pointerEvents: 'none' },
  label: { paddingBottom: 3 },
  text: { fontFamily: theme.fonts.regular },
  insetLabel: {
    flex: 1,
    paddingTop: moderateScale(Platform.select({ ios: 0, android: 15, default: 8 })),
  },
  // Browsers give fields a width of their own, which would take room from the label.
  insetField: { minWidth: 0, paddingBottom: moderateScale(2) },
  mark: { color: theme.colors.danger },
  field: {
    minHeight: 44,
    borderWidth: 1,
    padding: moderateScale(10),
    outlineColor: theme.colors.primary,
    // Phones do so by themselves.
    ...Platform.select({ web: { textOverflow: 'ellipsis' } as object }),
  },
  multiline: { height: 100, textAlignVertical: 'top' },
  error: { color: 'red', maxWidth: '95%', marginTop: moderateScale(3) },
});
