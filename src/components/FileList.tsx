import { StyleSheet, View } from 'react-native';
import { askFirst } from '@/core/askFirst';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { StoredFile } from '@/store/bookings/records';
import { Icon } from './Icon';
import { PressArea } from './PressArea';
import { Text } from './Text';

type Props = {
  files: StoredFile[];
  onOpen: (file: StoredFile) => void;
  /** Is called once the user is sure of it. */
  onRemove?: (file: StoredFile) => void;
};

const askToRemove = (onYes: () => void) =>
  askFirst(get('DELETE_THIS_ATTACHMENT'), onYes, {
    yes: get('DELETE'),
    no: get('CANCEL'),
    isDestructive: true,
  });

/** Files that the back-end has already; those that are about to be sent stand in a `FileBox`. */
export const FileList = ({ files, onOpen, onRemove }: Props) => (
  <View style={styles.card}>
    {files.map((file, index) => {
      const name = `${get('ATTACHMENT')} ${index + 1}`;
      return (
        <View key={file.id} style={styles.row}>
          <PressArea role="link" onPress={() => onOpen(file)} style={styles.link}>
            <Icon name="attach" size={28} color={theme.colors.darkGray} />
            <Text style={styles.name}>{name}</Text>
          </PressArea>
          {onRemove && (
            <PressArea
              accessibilityLabel={`${get('DELETE')}, ${name}`}
              onPress={() => askToRemove(() => onRemove(file))}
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
