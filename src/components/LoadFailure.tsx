import { StyleSheet, View } from 'react-native';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Button } from './Button';
import { Text } from './Text';

type Props = { reason?: string; onRetry: () => void };

/** Stands in place of a form whose record couldn't be read. A `RecordList` says it by itself. */
export const LoadFailure = ({ reason, onRetry }: Props) =>
  reason === undefined ? null : (
    <View style={styles.page}>
      <Text tag="h3" role="alert" style={styles.reason}>
        {reason}
      </Text>
      <Button title={get('REFRESH')} textColor="light" onPress={onRetry} />
    </View>
  );

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 24, gap: 16 },
  reason: { color: theme.colors.darkGray, textAlign: 'center' },
});
