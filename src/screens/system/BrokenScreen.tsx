import { StyleSheet, View } from 'react-native';
import { Button, DashboardContainer, Icon, Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

type Props = { title?: string; mainScene?: boolean; onRetry: () => void };

/** Stands where a screen could not be drawn; the rest of the app goes on around it. */
export const BrokenScreen = ({ title, mainScene, onRetry }: Props) => (
  <DashboardContainer title={title} mainScene={mainScene} showHeaderBar onMenu={mainScene}>
    <View role="alert" style={styles.page}>
      <Icon name="alert-circle-outline" size={40} color={theme.colors.iron} />
      <Text tag="h2" style={styles.message}>
        {get('SOMETHING_WENT_WRONG')}
      </Text>
      <Button title={get('OK')} size="large" textColor="light" onPress={onRetry} />
    </View>
  </DashboardContainer>
);

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 24 },
  message: { textAlign: 'center', color: theme.textColor.dark, fontFamily: theme.fonts.regular },
});
