import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SceneFrame, useOnLeave } from '@/components';
import { Config } from '@/core/config';
import { useWebPage } from '@/screens/system/useWebPage';

/** Shows the phrase app as a web page, for users who haven't installed it. */
export function PhraseApp() {
  const { hasFailed, webPage } = useWebPage({ url: Config.PHRASE_APP_URL, title: 'PhraseApp' });
  const [wasLeft, setWasLeft] = useState(false);
  useOnLeave('vtPhrase', () => setWasLeft(true));
  return (
    <SceneFrame
      // Show a Back button when the user returns to this tab. At first, the page fills the screen.
      showHeaderBar={hasFailed || wasLeft}
      isTitleTranslationCode={false}
      hideChatBar
    >
      <View style={styles.page}>{webPage}</View>
    </SceneFrame>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, padding: 10 },
});
