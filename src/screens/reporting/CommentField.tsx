import { TextInput } from '@/components';
import { fieldStyles } from './fieldStyles';

type Props = { label: string; value: string; onChange: (text: string) => void };

export const CommentField = ({ label, value, onChange }: Props) => (
  <TextInput
    type="placeholder"
    multiline
    label={label}
    value={value}
    onChangeText={onChange}
    backgroundColor="transparent"
    inputStyle={fieldStyles.input}
  />
);
