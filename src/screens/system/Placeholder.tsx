import { StyleSheet, View } from 'react-native';
import { SceneFrame, Icon, Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

type Props = { title?: string };

/** Stands where a screen is still to be built: it says its title, and leads on like any other. */
export const Placeholder = ({ title: key = '' }: Props) => {
  const title = get(key) || key || get('APP_NAME');
  return (
    <SceneFrame title={title} isTitleTranslationCode={false}>
      <View style={styles.page}>
        <Icon name="construct-outline" size={40} color={theme.colors.iron} />
        <Text tag="h2" style={styles.title}>
          {title}
        </Text>
      </View>
    </SceneFrame>
  );
};

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 24 },
  title: { textAlign: 'center', color: theme.textColor.dark, fontFamily: theme.fonts.medium },
});
