import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { SceneFrame, useOnLeave } from '@/components';
import { Config } from '@/core/config';
import { useWebPage } from '@/screens/system/useWebPage';

/** The web version of the phrase app, for users who haven't installed that. */
export function PhraseApp() {
  const { hasFailed, webPage } = useWebPage({ url: Config.PHRASE_APP_URL, title: 'PhraseApp' });
  const [wasLeft, setWasLeft] = useState(false);
  useOnLeave('vtPhrase', () => setWasLeft(true));
  return (
    <SceneFrame
      // When it is opened, the page fills the screen, and the user can leave it by the tabs. It
      // stays open in the profile's tab: when the user returns there, show a Back button.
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
