import { Image, ScrollView, StyleSheet, View } from 'react-native';
import type { LocalFile } from '@/core/http/httpClient';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Icon } from './Icon';
import { PressArea } from './PressArea';
import { Text } from './Text';

type Props = {
  files: LocalFile[];
  /** Says what the box is for, while it is empty. */
  hint: string;
  /** What one of them is called. */
  fileName: string;
  required?: boolean;
  onAdd: () => void;
  onRemove: (uri: string) => void;
};

/** Files that are about to be sent, and the way to one more. */
export const FileBox = ({ files, hint, fileName, required, onAdd, onRemove }: Props) => (
  <View style={styles.box}>
    {files.length === 0 ? (
      <Text onPress={onAdd} style={styles.hint}>
        {hint}
        {required && <Text style={styles.mark}> *</Text>}
      </Text>
    ) : (
      <ScrollView horizontal pagingEnabled contentContainerStyle={styles.strip}>
        {files.map(({ uri, type }, index) => (
          <View key={index} style={styles.thumbnail}>
            {type?.includes('image') ? (
              <Image source={{ uri }} aria-label={fileName} style={styles.picture} />
            ) : (
              <Icon name="document-text" size={48} color={theme.colors.primary} />
            )}
            <PressArea
              accessibilityLabel={`${get('DELETE')}, ${fileName} ${index + 1}`}
              hitSlop={10}
              onPress={() => onRemove(uri)}
              style={styles.remove}
            >
              <Icon name="close-circle" size={26} color={theme.textColor.danger} />
            </PressArea>
          </View>
        ))}
      </ScrollView>
    )}
    <PressArea accessibilityLabel={hint} onPress={onAdd} style={styles.add}>
      <Icon name="attach" size={28} color={theme.colors.white} />
    </PressArea>
  </View>
);

const side = 100;

const styles = StyleSheet.create({
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: side + 24,
    padding: 12,
    gap: 12,
    borderWidth: 1,
    borderStyle: 'dashed',
    borderColor: theme.colors.gray,
    borderRadius: 10,
    backgroundColor: theme.colors.white,
  },
  hint: { flex: 1, color: theme.colors.dusky },
  mark: { color: theme.colors.danger },
  strip: { gap: 10 },
  thumbnail: {
    width: side,
    height: side,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 8,
    backgroundColor: theme.colors.lightGrey,
  },
  picture: { width: side, height: side, borderRadius: 8 },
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
});
