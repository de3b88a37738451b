import { useState, type ComponentProps, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button } from '@/components/basics/Button';
import { Text } from '@/components/basics/Text';
import { TextInput } from '@/components/forms/TextInput';
import { HomeContainer } from '@/components/frame/HomeContainer';
import { Spinner } from '@/components/overlays/Spinner';
import { theme } from '@/core/theme';
import { manufacturer, platform } from '@/platform/device';

type Props = {
  heading: string;
  loading: boolean;
  onPressOutside?: () => void;
  children: ReactNode;
};

/** The layout of the login screen and of the screens for a forgotten password. */
export const FormFrame = ({ heading, loading, onPressOutside, children }: Props) => (
  <View style={styles.page}>
    <HomeContainer hideUserList={onPressOutside}>
      <View style={styles.form}>
        <Text tag="h1" role="heading" style={styles.heading}>
          {heading}
        </Text>
        {children}
      </View>
    </HomeContainer>
    <Spinner visible={loading} />
  </View>
);

const { colors, fonts } = theme;

type FieldProps = Omit<ComponentProps<typeof TextInput>, 'type'> & {
  type?: 'placeholder' | 'stacked';
  /** The field is required, but empty or invalid. */
  isMissing?: boolean;
};

/**
 * On the web, Enter keeps the focus in the field, so that the user can correct it after a failure.
 * On native, it closes the keyboard.
 */
const keepsFocus = { blurOnSubmit: false } as object;

export function FormField({ type = 'placeholder', isMissing, onFocus, ...others }: FieldProps) {
  const [isFocused, setFocused] = useState(false);
  return (
    <TextInput
      autoCapitalize="none"
      autoCorrect={false}
      caretHidden={others.keyboardType === 'email-address' && isCaretHidden}
      // Keeps the keyboard open when the return key moves the focus to the next field.
      submitBehavior={others.returnKeyType === 'next' ? 'submit' : undefined}
      {...(platform === 'web' && keepsFocus)}
      {...({ 'aria-invalid': isMissing } as object)}
      {...others}
      type={type}
      color="light"
      placeholderTextColor="bluishGray"
      backgroundColor="transparent"
      onFocus={(event) => {
        setFocused(true);
        onFocus?.(event);
      }}
      onBlur={() => setFocused(false)}
      customLabelStyle={styles.label}
      customStyle={styles.control}
      inputStyle={[styles.field, isFocused && styles.focused, isMissing && styles.missing]}
    />
  );
}

type FormButtonProps = Pick<
  ComponentProps<typeof Button>,
  'title' | 'onPress' | 'disabled' | 'isReady'
> & {
  /**
   * `main` submits the form, `other` is an alternative such as "Cancel", `link` opens another
   * screen.
   */
  kind?: 'main' | 'other' | 'link';
};

const kinds = {
  main: { color: 'light', textColor: 'primary', size: 'large', round: true },
  other: { color: 'light', textColor: 'light', size: 'large', round: true, outline: true },
  link: { color: 'transparent', textColor: 'light', size: 'large', underline: true },
} as const;

export const FormButton = ({ kind = 'main', ...others }: FormButtonProps) => (
  <Button {...kinds[kind]} {...others} tag="h3" noMargin />
);

/** On Xiaomi devices, the app can crash when an e-mail field shows its caret. */
const isCaretHidden = manufacturer() === 'Xiaomi';

const styles = StyleSheet.create({
  page: { flex: 1 },
  form: { flex: 1, gap: 14, paddingHorizontal: 32, paddingBottom: 32 },
  heading: {
    marginBottom: 10,
    color: colors.white,
    fontFamily: fonts.bold,
    textAlign: 'center',
  },
  control: { marginTop: 0 },
  label: { fontFamily: fonts.medium, marginLeft: 12 },
  field: {
    minHeight: 50,
    paddingHorizontal: 12,
    borderRadius: 25,
    borderColor: 'transparent',
    backgroundColor: 'rgba(0, 0, 0, 0.28)',
    // No outline: the border shows the focus.
    outlineStyle: 'solid',
    outlineWidth: 0,
    textAlign: 'center',
  },
  focused: { borderColor: colors.white },
  missing: { borderColor: colors.warning },
});
