/*
 * Shows an amount field with a label, a star that marks it as required and a decimal keypad; the
 * text goes to `onChange` exactly as typed, so reading it as a number is left to the caller.
 */
import { View } from 'react-native';
import { Text, TextInput } from '@/components';
import { theme } from '@/core/theme';
import { fieldStyles } from './fieldStyles';

type Props = { label: string; value: string; onChange: (text: string) => void };

export const AmountField = ({ label, value, onChange }: Props) => (
  <View style={fieldStyles.field}>
    <Text style={fieldStyles.label}>
      {label}
      <Text style={{ color: theme.colors.danger }}> *</Text>
    </Text>
    <TextInput
      type="placeholder"
      label={label}
      placeholderText="0"
      keyboardType="decimal-pad"
      textAlign="right"
      value={value}
      onChangeText={onChange}
      backgroundColor="transparent"
      customStyle={{ marginTop: 0 }}
      inputStyle={fieldStyles.input}
    />
  </View>
);
