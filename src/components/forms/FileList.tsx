import { StyleSheet, View } from 'react-native';
import { askFirst } from '@/core/askFirst';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { StoredFile } from '@/store/bookings/records';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';

type Props<File> = {
  files: File[];
  /** Returns undefined for a file without a name, which is then numbered. */
  nameOf?: (file: File) => string | undefined;
  noteOf?: (file: File) => string;
  onOpen: (file: File) => void;
  onRemove?: (file: File) => void;
};

const askToRemove = (onYes: () => void) =>
  askFirst(get('DELETE_THIS_ATTACHMENT'), onYes, {
    yes: get('DELETE'),
    no: get('CANCEL'),
    isDestructive: true,
  });

/** Files that are already on the server. For files that will be sent with a form, use `FileBox`. */
export const FileList = <File extends object = StoredFile>({
  files,
  nameOf,
  noteOf,
  onOpen,
  onRemove,
}: Props<File>) => (
  <View style={styles.card}>
    {files.map((file, index) => {
      const name = nameOf?.(file) || `${get('ATTACHMENT')} ${index + 1}`;
      return (
        <View key={index} style={styles.row}>
          <PressArea role="link" onPress={() => onOpen(file)} style={styles.link}>
            <Icon name="attach" size={28} color={theme.colors.darkGray} />
            <View style={styles.texts}>
              <Text style={styles.name}>{name}</Text>
              {noteOf && <Text style={styles.note}>{noteOf(file)}</Text>}
            </View>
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
  texts: { flex: 1 },
  name: { color: '#00325D', textDecorationLine: 'underline' },
  note: { color: theme.colors.darkGray },
  remove: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
