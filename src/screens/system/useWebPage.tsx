import { useState } from 'react';
import { EmptyState, Spinner } from '@/components';
import { get } from '@/i18n';
import { WebView, type WebViewProps } from '@/platform/webview';

const originOf = (url = '') => {
  try {
    const { protocol, host } = new URL(url);
    return `${protocol}//${host}`;
  } catch {
    return undefined;
  }
};

/**
 * Whether two URLs have the same origin. Our web pages link to other sites, whose messages must be
 * ignored.
 */
export const isSameSite = (url: string, other?: string) => {
  const origin = originOf(url);
  return origin !== undefined && origin === originOf(other);
};

type Options = Pick<WebViewProps, 'title' | 'onMessage'> & { url?: string };

export function useWebPage({ url = '', ...options }: Options) {
  const [state, setState] = useState<'loading' | 'shown' | 'failed'>('loading');
  const hasFailed = state === 'failed';
  const webPage = hasFailed ? (
    <EmptyState text={get('NETWORK_ERROR')} onPress={() => setState('loading')} />
  ) : (
    <>
      <WebView
        {...options}
        source={{ uri: url }}
        // Only show the spinner for the first page, not when the user follows a link on it.
        onLoading={(isLoading) => {
          if (!isLoading) setState((current) => (current === 'loading' ? 'shown' : current));
        }}
        // With an HTTP status, the web view already shows the server's error page: don't replace
        // it.
        onError={(_reason, status) => {
          if (!status) setState('failed');
        }}
      />
      <Spinner visible={state === 'loading'} />
    </>
  );
  return { hasFailed, webPage };
}
