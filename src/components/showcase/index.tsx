import type { ReactElement } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { theme } from '@/core/theme';
import { Text } from '../basics/Text';

/**
 * One state of a component. Every file beside this one has a list of them as its default export, and
 * so has every file in a folder `showcase` of a screen.
 */
export type Piece = {
  title: string;
  render: () => ReactElement;
  /** For pieces that fill the room they are given, such as a screen's frame. */
  height?: number;
};

type Folder = { keys(): string[]; (file: string): { default: Piece[] } };
type FolderRequire = { context(path: string, deep: boolean, files: RegExp): Folder };

const kit = (require as unknown as FolderRequire).context('.', false, /^\.\/[A-Z]\w+\.tsx$/);
const screens = (require as unknown as FolderRequire).context(
  '../../screens',
  true,
  /\/showcase\/[A-Z]\w+\.tsx$/,
);

const chapters = [kit, screens].flatMap((folder) =>
  folder.keys().map((file) => ({
    name: file.replace(/^.*\/|\.tsx$/g, ''),
    pieces: folder(file).default,
  })),
);

/** The name that the browser's address asks for: "" for all of them, null when it asks for none. */
const askedFor = () =>
  typeof location === 'undefined' ? null : new URLSearchParams(location.search).get('showcase');

/** All pieces of the kit in their states, or those of one component. For development and tests. */
export const Showcase = ({ name = askedFor() }: { name?: string | null }) => (
  <ScrollView style={styles.page} contentContainerStyle={styles.content}>
    {chapters
      .filter((chapter) => !name || chapter.name === name)
      .map((chapter) => (
        <View key={chapter.name} style={styles.chapter}>
          <Text tag="h1" role="heading" style={styles.name}>
            {chapter.name}
          </Text>
          {chapter.pieces.map(({ title, render: Piece, height }) => (
            <View key={title} style={styles.piece}>
              <Text tag="h5" style={styles.title}>
                {title}
              </Text>
              <View style={{ height }}>
                <Piece />
              </View>
            </View>
          ))}
        </View>
      ))}
  </ScrollView>
);

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: theme.colors.white },
  content: { padding: 16, gap: 40 },
  chapter: { gap: 20 },
  piece: { gap: 6 },
  name: { fontFamily: theme.fonts.bold, color: theme.colors.primary },
  title: { fontFamily: theme.fonts.regular, color: theme.colors.darkGray },
});
