import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { EmptyState, QuietButton, SceneFrame } from '@/components';
import { EventBus } from '@/core/eventBus';
import { ApiEndpoints } from '@/core/http/endpoints';
import { FileTransferService } from '@/core/http/fileTransfer';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { isSecure } from '@/platform/secureUrl';
import { WebView } from '@/platform/webview';
import { isSameSite } from '@/screens/system/useWebPage';

/** Makes the page as wide as the phone. */
const VIEWPORT_SCRIPT = `(() => {
  const viewport = document.createElement('meta');
  viewport.name = 'viewport';
  viewport.content = 'width=device-width, initial-scale=1, maximum-scale=1, user-scalable=1';
  document.head.appendChild(viewport);
})(); true;`;

const isProductPage = (url: string) => isSameSite(url, ApiEndpoints.SCRIBONYX_URL);

type Message = {
  type?: string;
  message?: string;
  fileName?: string;
  url?: string;
  response?: { data?: { data?: { temporary_url?: string } } };
};

const parse = (text: string): Message | null => {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
};

function handleMessage(text: string) {
  if (text === 'goBack') {
    Router.popTo('subTranslatorMyBooking');
    EventBus.emit('refreshBookingList');
    return;
  }
  const { type, message, fileName, url, response } = parse(text) ?? {};
  if (type === 'alert') showAlert(get('APP_NAME'), String(message ?? ''));
  if (type === 'download') {
    const fileUrl = response ? response.data?.data?.temporary_url : url;
    // Ignore a failed download: the page doesn't wait for a result, and the user can press its
    // button again.
    FileTransferService.downloadBlob(String(fileUrl), String(fileName ?? '')).catch(() => {});
  }
}

type Page = {
  state: 'loading' | 'shown' | 'failed';
  isErrorPage?: boolean;
  /**
   * The user has followed a link to another site, which has no button that leads back to the app.
   */
  isOtherSite?: boolean;
};

/**
 * Shows Scribonyx, a website for translating texts. Its pages have a Back button, so the app's
 * header is hidden.
 */
export function Scribonyx({ url: givenUrl, title = '' }: { url: string; title?: string }) {
  const url = givenUrl.trim();
  const canBeShown = isSecure(url);
  const [page, setPage] = useState<Page>({ state: canBeShown ? 'loading' : 'failed' });
  const { state, isErrorPage, isOtherSite } = page;
  const onLoading = (isLoading: boolean, pageUrl?: string) =>
    setPage((current) => {
      // Keep the error message: after a failure, the web view also reports the end of loading.
      if (current.state === 'failed') return current;
      if (isLoading) return current.state === 'loading' ? current : { state: 'loading' };
      return { ...current, state: 'shown', isOtherSite: !!pageUrl && !isProductPage(pageUrl) };
    });
  return (
    <SceneFrame
      // Show the title bar on web pages that have no Back button of their own.
      showHeaderBar={isOtherSite || isErrorPage || state === 'failed'}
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
          source={{ uri: url }}
          title={title}
          script={VIEWPORT_SCRIPT}
          onMessage={(text, from) => isProductPage(from) && handleMessage(text)}
          onLoading={onLoading}
          onError={(_reason, status) =>
            setPage((current) => (status ? { ...current, isErrorPage: true } : { state: 'failed' }))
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

const styles = StyleSheet.create({
  cover: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 24,
    backgroundColor: theme.colors.white,
  },
});
