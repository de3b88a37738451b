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
 * Whether two URLs belong to the same site. Web pages in the app link to other sites, whose
 * messages must be ignored.
 */
export const isSameSite = (url: string, other?: string) => {
  const origin = originOf(url);
  return origin !== undefined && origin === originOf(other);
};

type Options = Pick<WebViewProps, 'title' | 'onMessage'> & { url?: string };

/** Returns a web page to be rendered in a screen, and whether it couldn't be loaded. */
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
        // The spinner is only for the first page, not for those that the user opens from there.
        onLoading={(isLoading) => {
          if (!isLoading) setState((current) => (current === 'loading' ? 'shown' : current));
        }}
        // If the server responds with an error page, show that page. Only a failure without a
        // status is shown as an error of the app.
        onError={(_reason, status) => {
          if (!status) setState('failed');
        }}
      />
      <Spinner visible={state === 'loading'} />
    </>
  );
  return { hasFailed, webPage };
}
