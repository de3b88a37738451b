import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { EmptyState, QuietButton, SceneFrame, Spinner, useOnLeave } from '@/components';
import { Config } from '@/core/config';
import { EventBus } from '@/core/eventBus';
import { ApiEndpoints } from '@/core/http/endpoints';
import { FileTransferService } from '@/core/http/files';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { isSecure } from '@/platform/secureAddress';
import { WebView } from '@/platform/webview';

/** Makes a page as wide as the phone, where it doesn't say so itself. */
const FIT = `(() => {
  const viewport = document.createElement('meta');
  viewport.name = 'viewport';
  viewport.content = 'width=device-width, initial-scale=1, maximum-scale=1, user-scalable=1';
  document.head.appendChild(viewport);
})(); true;`;

const hostIn = (address = '') => {
  try {
    return new URL(address).host;
  } catch {
    return undefined;
  }
};

/** The product's pages may lead to others, which can't tell the app anything. */
const isOfProduct = (address: string) =>
  hostIn(address) !== undefined && hostIn(address) === hostIn(ApiEndpoints.SCRIBONYX_URL);

type Message = {
  type?: string;
  message?: string;
  fileName?: string;
  url?: string;
  response?: { data?: { data?: { temporary_url?: string } } };
};

const read = (text: string): Message | null => {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
};

/** What the product's page wants of the app; anything else is not for us. */
function answer(text: string) {
  if (text === 'goBack') {
    Router.popTo('subTranslatorMyBooking');
    EventBus.emit('refreshBookingList');
    return;
  }
  const { type, message, fileName, url, response } = read(text) ?? {};
  if (type === 'alert') showAlert(get('APP_NAME'), String(message ?? ''));
  if (type === 'download') {
    const address = response ? response.data?.data?.temporary_url : url;
    // The page knows what became of its file as little as we do, and goes on.
    FileTransferService.downloadBlob(String(address), String(fileName ?? '')).catch(() => {});
  }
}

type Page = {
  state: 'loading' | 'shown' | 'failed';
  /** The server refused it, and says so in its place. */
  isRefused?: boolean;
  /** It is none of the product's. */
  isAway?: boolean;
};

/** The web product in which some texts are translated. It fills the screen, and leads back by itself. */
export function Scribonyx({ url, title = '' }: { url: string; title?: string }) {
  const address = url.trim();
  const canBeShown = isSecure(address);
  const [page, setPage] = useState<Page>({ state: canBeShown ? 'loading' : 'failed' });
  const { state, isRefused, isAway } = page;
  const hear = (isLoading: boolean, shown?: string) =>
    setPage((now) => {
      if (now.state === 'failed') return now;
      if (isLoading) return now.state === 'loading' ? now : { state: 'loading' };
      return { ...now, state: 'shown', isAway: !!shown && !isOfProduct(shown) };
    });
  return (
    <SceneFrame
      // Where the product's own way back isn't to be seen, the frame has one.
      showHeaderBar={isAway || isRefused || state === 'failed'}
      title={title}
      isTitleTranslationCode={false}
    >
      {state === 'failed' ? (
        <EmptyState
          text={get('NETWORK_ERROR')}
          onPress={canBeShown ? () => setPage({ state: 'loading' }) : undefined}
        />
      ) : (
        <WebView
          isScreen
          incognito
          secureOnly
          source={{ uri: address }}
          title={title}
          script={FIT}
          onMessage={(text, from) => isOfProduct(from) && answer(text)}
          onLoading={hear}
          onError={(_reason, status) =>
            setPage((now) => (status ? { ...now, isRefused: true } : { state: 'failed' }))
          }
        />
      )}
      {state === 'loading' && (
        <View style={styles.cover}>
          <ActivityIndicator size="large" color="#5fdece" aria-label={get('LOADING')} />
          <QuietButton title={get('CANCEL')} onPress={Router.pop} />
        </View>
      )}
    </SceneFrame>
  );
}

/** Phrases to learn and to look up, for those who haven't installed the app that has them. */
export function PhraseApp() {
  const [state, setState] = useState<Page['state']>('loading');
  const [wasLeft, setLeft] = useState(false);
  useOnLeave('vtPhrase', () => setLeft(true));
  return (
    <SceneFrame
      // The page fills the screen, and the tabs under it lead on. Who then opens their profile finds it
      // in that place, and needs a way back.
      showHeaderBar={state === 'failed' || wasLeft}
      isTitleTranslationCode={false}
      hideChatBar
    >
      {state === 'failed' ? (
        <EmptyState text={get('NETWORK_ERROR')} onPress={() => setState('loading')} />
      ) : (
        <View style={styles.page}>
          <WebView
            source={{ uri: Config.PHRASE_APP_URL ?? '' }}
            title="PhraseApp"
            // Later pages come without a sign, as in any browser.
            onLoading={(isLoading) =>
              isLoading || setState((now) => (now === 'loading' ? 'shown' : now))
            }
            onError={(_reason, status) => status || setState('failed')}
          />
        </View>
      )}
      <Spinner visible={state === 'loading'} />
    </SceneFrame>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, padding: 10 },
  cover: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 24,
    backgroundColor: theme.colors.white,
  },
});
