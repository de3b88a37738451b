import { StyleSheet, View } from 'react-native';
import { Icon, PressArea, Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { StoredFile } from '@/store/bookings/records';

type Props = {
  receipts: StoredFile[];
  onOpen: (receipt: StoredFile) => void;
  onRemove?: (receipt: StoredFile) => void;
};

/** The receipts that the back-end has of an expense. */
export const Receipts = ({ receipts, onOpen, onRemove }: Props) => (
  <View style={styles.card}>
    {receipts.map((receipt, index) => {
      const name = `${get('ATTACHMENT')} ${index + 1}`;
      return (
        <View key={receipt.id} style={styles.row}>
          <PressArea role="link" onPress={() => onOpen(receipt)} style={styles.link}>
            <Icon name="attach" size={28} color={theme.colors.darkGray} />
            <Text style={styles.name}>{name}</Text>
          </PressArea>
          {onRemove && (
            <PressArea
              accessibilityLabel={`${get('DELETE')}, ${name}`}
              onPress={() => onRemove(receipt)}
              style={styles.remove}
            >
              <Icon name="close-circle" size={26} color={theme.textColor.danger} />
            </PressArea>
          )}
        </View>
      );
    })}
  </View>
);

const styles = StyleSheet.create({
  card: { paddingVertical: 4, borderRadius: 14, backgroundColor: theme.colors.lightGrey },
  row: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 14 },
  link: { flex: 1, flexDirection: 'row', alignItems: 'center', minHeight: 52, gap: 14 },
  name: { flex: 1, color: '#00325D', textDecorationLine: 'underline' },
  remove: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
