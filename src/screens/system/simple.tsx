import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { EmptyState, Icon, LightBoxModal, SceneFrame, Spinner, Text } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { WebView } from '@/platform/webview';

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

type BrokenScreenProps = { onRetry: () => void };

/** Stands where a screen could not be drawn; the rest of the app goes on around it. */
export const BrokenScreen = ({ onRetry }: BrokenScreenProps) => (
  <SceneFrame>
    <EmptyState
      icon="alert-circle-outline"
      text={get('SOMETHING_WENT_WRONG')}
      buttonTitle="OK"
      onPress={onRetry}
    />
  </SceneFrame>
);

/** A page of the web inside the app, under its address. */
export function Browser({ url }: { url: string }) {
  const [isLoading, setLoading] = useState(false);
  return (
    <SceneFrame title={url} isTitleTranslationCode={false} titleTag="h4">
      <WebView source={{ uri: url.trim() }} title={url} onLoading={setLoading} />
      <Spinner visible={isLoading} />
    </SceneFrame>
  );
}

/** Shown while a link or a notification is being followed; whoever opened it closes it. */
export const LoadingScreen = (props: object) => (
  <LightBoxModal>
    <Spinner visible {...props} />
  </LightBoxModal>
);

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 16, padding: 24 },
  title: { textAlign: 'center', color: theme.textColor.dark, fontFamily: theme.fonts.medium },
});
