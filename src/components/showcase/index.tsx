import type { ReactElement } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { theme } from '@/core/theme';
import { Text } from '../basics/Text';

/**
 * A component in one of its states. Each capitalized file in this folder, and in the `showcase`
 * folders of the screens, exports a list of examples.
 */
export type Example = {
  title: string;
  render: () => ReactElement;
  /** The height of the example. Needed for components that fill their parent. */
  height?: number;
};

type Folder = { keys(): string[]; (file: string): { default: Example[] } };
type FolderRequire = { context(path: string, deep: boolean, files: RegExp): Folder };

const components = (require as unknown as FolderRequire).context('.', false, /^\.\/[A-Z]\w+\.tsx$/);
const screens = (require as unknown as FolderRequire).context(
  '../../screens',
  true,
  /\/showcase\/[A-Z]\w+\.tsx$/,
);

const chapters = [components, screens].flatMap((folder) =>
  folder.keys().map((file) => ({
    name: file.replace(/^.*\/|\.tsx$/g, ''),
    examples: folder(file).default,
  })),
);

/**
 * The component that a URL such as `?showcase=Button` asks for. By default, all components are
 * shown.
 */
const requestedName = new URLSearchParams(location.search).get('showcase');

export const Showcase = () => (
  <ScrollView style={styles.page} contentContainerStyle={styles.content}>
    {chapters
      .filter((chapter) => !requestedName || chapter.name === requestedName)
      .map((chapter) => (
        <View key={chapter.name} style={styles.chapter}>
          <Text tag="h1" role="heading" style={styles.name}>
            {chapter.name}
          </Text>
          {chapter.examples.map(({ title, render: Component, height }) => (
            <View key={title} style={styles.example}>
              <Text tag="h5" style={styles.title}>
                {title}
              </Text>
              <View style={{ height }}>
                <Component />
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
  example: { gap: 6 },
  name: { fontFamily: theme.fonts.bold, color: theme.colors.primary },
  title: { fontFamily: theme.fonts.regular, color: theme.colors.darkGray },
});
