import { StyleSheet, View } from 'react-native';
import { Text, TextInput } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

type Props = {
  /** The field's key; that of its placeholder follows from it. */
  label: string;
  value: string;
  longest: number;
  required?: boolean;
  hint?: string;
  errorMessage?: string;
  onChangeText: (text: string) => void;
};

/** A text of several lines, with how much more of it there can be. */
export const LongText = ({ label, value, longest, hint = '', ...others }: Props) => {
  const left = longest - value.length;
  return (
    <View>
      <TextInput
        multiline
        label={get(label)}
        placeholderText={get(`${label}_PLACEHOLDER`)}
        backgroundColor="white"
        borderColor={left > 0 ? 'bluishGray' : 'red'}
        maxLength={longest}
        value={value}
        {...others}
      />
      <View style={styles.under}>
        <Text tag="h5" style={styles.hint}>
          {hint}
        </Text>
        <Text tag="h5" style={left > 0 ? styles.left : styles.none}>
          {`Character limit : ${left}`}
        </Text>
      </View>
    </View>
  );
};

const styles = StyleSheet.create({
  under: { flexDirection: 'row', justifyContent: 'space-between', marginTop: 4, gap: 12 },
  hint: { flexShrink: 1, color: theme.colors.ash, fontStyle: 'italic' },
  left: { flexShrink: 0, color: theme.colors.ash },
  none: { flexShrink: 0, color: theme.colors.red },
});
