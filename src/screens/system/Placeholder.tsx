import { StyleSheet, View } from 'react-native';
import { DashboardContainer, Icon, Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

type Props = { title?: string; mainScene?: boolean };

/** Stands where a screen is still to be built: it says its title, and leads on like any other. */
export const Placeholder = ({ title: key = '', mainScene }: Props) => {
  const title = get(key) || key || get('APP_NAME');
  return (
    <DashboardContainer
      title={title}
      isTitleTranslationCode={false}
      mainScene={mainScene}
      showHeaderBar
      onMenu={mainScene}
    >
      <View style={styles.page}>
        <Icon name="construct-outline" size={40} color={theme.colors.iron} />
        <Text tag="h2" style={styles.title}>
          {title}
        </Text>
      </View>
    </DashboardContainer>
  );
};

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 24 },
  title: { textAlign: 'center', color: theme.textColor.dark, fontFamily: theme.fonts.medium },
});
