import { useState, type ComponentProps } from 'react';
import { StyleSheet } from 'react-native';
import { TextInput } from '@/components/forms/TextInput';
import { theme } from '@/core/theme';
import { platform } from '@/platform/device';
import { isCaretHidden } from './isCaretHidden';

type Props = Omit<ComponentProps<typeof TextInput>, 'type'> & {
  type?: 'placeholder' | 'stacked';
  /** Marks what still has to be filled in before the form can go. */
  isMissing?: boolean;
};

/** In a browser, keys go on in the field where a failed attempt began; a phone puts its keyboard away. */
const keepsFocus = { blurOnSubmit: false } as object;

/** A field on the gradient of the signed-out screens. */
export function Field({ type = 'placeholder', isMissing, onFocus, ...others }: Props) {
  const [isFocused, setFocused] = useState(false);
  return (
    <TextInput
      autoCapitalize="none"
      autoCorrect={false}
      caretHidden={others.keyboardType === 'email-address' && isCaretHidden}
      // On the way to the next field a phone's keyboard stays up.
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

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  control: { marginTop: 0 },
  label: { fontFamily: fonts.medium, marginLeft: 12 },
  field: {
    minHeight: 50,
    paddingHorizontal: 12,
    borderRadius: 25,
    borderColor: 'transparent',
    backgroundColor: 'rgba(0, 0, 0, 0.28)',
    // The border shows the focus. Browsers draw their own frame over it, in any width.
    outlineStyle: 'solid',
    outlineWidth: 0,
    textAlign: 'center',
  },
  focused: { borderColor: colors.white },
  missing: { borderColor: colors.warning },
});
