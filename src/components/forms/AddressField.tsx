/*
 * Puts `GooglePlaces` into a titled form field and draws the box around it. The title, the hint
 * and the props about missing input go to `Field`, and all others to `GooglePlaces`.
 */
import { useState, type ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { Field } from './Field';
import { fieldStyles } from './fieldStyles';
import { GooglePlaces } from './GooglePlaces';

/**
 * `children` and `padding` are left out because the component sets them itself.
 */
type Props = Omit<ComponentProps<typeof Field>, 'children'> &
  Omit<ComponentProps<typeof GooglePlaces>, 'padding'>;

export const AddressField = ({
  title,
  isRequired,
  isMissing,
  missingText,
  hint,
  ...places
}: Props) => {
  // Kept here because the outer box, not `GooglePlaces`, shows the focus.
  const [isFocused, setFocused] = useState(false);
  return (
    <Field {...{ title, isRequired, isMissing, missingText, hint }}>
      <View
        role="group"
        aria-label={title}
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        style={[
          fieldStyles.box,
          fieldStyles.text,
          styles.box,
          isMissing && fieldStyles.wrong,
          isFocused && fieldStyles.focused,
        ]}
      >
        <GooglePlaces hideBorder padding={0} {...places} />
      </View>
    </Field>
  );
};

const styles = StyleSheet.create({
  box: { justifyContent: 'center', paddingVertical: 2, overflow: 'hidden' },
});
