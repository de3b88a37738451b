import { Image, ScrollView, StyleSheet, View } from 'react-native';
import type { LocalFile } from '@/core/http/fileStorage';
import { allowLineBreaks } from '@/core/lineBreaks';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Icon } from '../basics/Icon';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';
import { RequiredMark } from './Field';
import { fieldStyles } from './fieldStyles';

export type FileBoxProps = {
  /** The box shows the `note` of a file below its icon. */
  files?: (LocalFile & { note?: string })[];
  hint: string;
  /** Screen readers read this name and a number for each file, such as "Receipt 2". */
  fileName: string;
  isRequired?: boolean;
  /** Only gives the box a red border: the `Field` around it shows the message. */
  isMissing?: boolean;
  onAdd: () => void;
  onRemove?: (uri: string) => void;
};

/** The files that will be sent with a form. For files on the server, use `FileList`. */
export const FileBox = ({
  files = [],
  hint,
  fileName,
  isRequired,
  isMissing,
  onAdd,
  onRemove,
}: FileBoxProps) => (
  <View style={[styles.box, isMissing && fieldStyles.wrong]}>
    {files.length === 0 ? (
      <Text onPress={onAdd} style={styles.hint}>
        {allowLineBreaks(hint)}
        {isRequired && <RequiredMark />}
      </Text>
    ) : (
      <ScrollView horizontal pagingEnabled contentContainerStyle={styles.strip}>
        {files.map(({ uri, type, note }, index) => (
          <View key={index} style={styles.thumbnail}>
            {type?.includes('image') ? (
              <Image
                source={{ uri }}
                accessible
                aria-label={`${fileName} ${index + 1}`}
                style={styles.picture}
              />
            ) : (
              <Icon name="document-text" size={48} color={theme.colors.primary} />
            )}
            {!!note && <Text style={styles.note}>{note}</Text>}
            <PressArea
              removesEntry
              accessibilityLabel={`${get('DELETE')}, ${fileName} ${index + 1}`}
              hitSlop={10}
              onPress={() => onRemove?.(uri)}
              style={styles.remove}
            >
              <Icon name="close-circle" size={26} color={theme.textColor.danger} />
            </PressArea>
          </View>
        ))}
      </ScrollView>
    )}
    <PressArea
      accessibilityLabel={hint}
      accessibilityHint={isRequired ? get('REQUIRED') : undefined}
      onPress={onAdd}
      style={styles.add}
    >
      <Icon name="attach" size={28} color={theme.colors.white} />
    </PressArea>
  </View>
);

const THUMBNAIL_SIZE = 100;

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: THUMBNAIL_SIZE + 24,
    paddingVertical: 12,
    paddingHorizontal: 15,
    gap: 12,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: theme.colors.gray,
    borderRadius: 10,
    backgroundColor: theme.colors.white,
  },
  hint: { flex: 1, color: theme.colors.dusky },
  strip: { gap: 10 },
  thumbnail: {
    width: THUMBNAIL_SIZE,
    height: THUMBNAIL_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    backgroundColor: theme.colors.lightGrey,
  },
  picture: { width: THUMBNAIL_SIZE, height: THUMBNAIL_SIZE, borderRadius: 8 },
  remove: {
    position: 'absolute',
    top: 2,
    right: 2,
    borderRadius: 13,
    backgroundColor: theme.colors.white,
  },
  add: {
    width: 52,
    height: 52,
    borderRadius: 26,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: theme.colors.primary,
  },
  note: { color: theme.colors.darkGray },
});
