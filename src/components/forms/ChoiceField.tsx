import { StyleSheet } from 'react-native';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';
import { Field, RequiredMark, type FieldProps } from './Field';
import { fieldStyles } from './fieldStyles';

type Props = Omit<FieldProps, 'children'> & {
  value?: string | null;
  /** Shown until something is chosen. Also the name for screen readers if there is no title. */
  placeholder?: string;
  onPress: () => void;
};

/** A field that opens a list of choices. In a list of rows, use `Row` instead. */
export const ChoiceField = ({ value, placeholder, onPress, ...field }: Props) => {
  const { title, isRequired, isMissing } = field;
  return (
    <Field {...field}>
      <PressArea
        accessibilityLabel={[title ?? placeholder, value].filter(Boolean).join(', ')}
        accessibilityHint={isRequired ? get('REQUIRED') : undefined}
        onPress={onPress}
        style={[fieldStyles.pickerBox, isMissing && fieldStyles.wrong]}
      >
        <Text style={[fieldStyles.value, !value && styles.placeholder]}>
          {value || placeholder}
          {isRequired && !title && <RequiredMark />}
        </Text>
        <Icon name="chevron-down" size={18} color={theme.colors.iron} />
      </PressArea>
    </Field>
  );
};

const styles = StyleSheet.create({
  placeholder: { color: theme.colors.darkGray, fontFamily: theme.fonts.regular },
});
