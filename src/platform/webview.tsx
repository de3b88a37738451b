import type { ComponentProps } from 'react';
import { WebView as NativeWebView } from 'react-native-webview';

import { openLink } from './links';
import { isSecure } from './secureUrl';

export interface WebViewProps {
  /** The URL of a page, or its HTML. */
  source: { uri: string } | { html: string; baseUrl?: string };
  /** Describes the page for screen readers. */
  title: string;
  /**
   * Called with each text that the page posts to the app, and with the URL or origin of the page.
   */
  onMessage?(text: string, from: string): void;
  /**
   * Called with true while a page is loading, and with false when it has loaded or failed. The URL
   * is only known on native.
   */
  onLoading?(isLoading: boolean, url?: string): void;
  /**
   * Called if the page can't be loaded. If there is an HTTP status, the web view shows the server's
   * error page.
   */
  onError?(reason: string, status?: number): void;
  /** JavaScript that runs in the page after each load. Has no effect on the web. */
  script?: string;
  /**
   * The page starts without the cookies and cached files of earlier visits. Has no effect on the
   * web.
   */
  incognito?: boolean;
  /**
   * Lets the page use the camera and the microphone without asking the user each time. By default,
   * the page can't use them.
   */
  mayRecord?: boolean;
  /** Blocks pages that aren't loaded over a secure connection. */
  secureOnly?: boolean;
  /** Makes the page look like a screen of the app: it doesn't bounce, and has no zoom buttons. */
  isScreen?: boolean;
}

/**
 * On Android, a permission of the app for camera and microphone also applies to every page in a web
 * view. This script removes the functions for them from the page. It runs before the page loads,
 * and again afterwards, in case the first time was too early.
 */
const BLOCK_MEDIA = `
  for (const { prototype } of [window.Navigator, window.MediaDevices].filter(Boolean))
    for (const name of ['getUserMedia', 'webkitGetUserMedia']) delete prototype[name];
`;

type OpenWindow = NonNullable<ComponentProps<typeof NativeWebView>['onOpenWindow']>;

/**
 * Opens links from a meeting's chat in the browser. On iOS, the linked page would otherwise replace
 * the call, and could use the camera and the microphone.
 */
const openInBrowser: OpenWindow = ({ nativeEvent }) =>
  void openLink(nativeEvent.targetUrl).catch(() => {});

export function WebView({
  source,
  title,
  onMessage,
  onLoading,
  onError,
  script,
  incognito,
  mayRecord,
  secureOnly,
  isScreen,
}: WebViewProps) {
  return (
    <NativeWebView
      source={source}
      accessibilityLabel={title}
      onMessage={({ nativeEvent }) => onMessage?.(nativeEvent.data, nativeEvent.url)}
      onLoadProgress={({ nativeEvent }) => onLoading?.(nativeEvent.progress !== 1, nativeEvent.url)}
      onLoadEnd={({ nativeEvent }) => onLoading?.(false, nativeEvent.url)}
      onError={({ nativeEvent }) => {
        onLoading?.(false);
        onError?.(nativeEvent.description);
      }}
      onHttpError={({ nativeEvent }) => onError?.(nativeEvent.description, nativeEvent.statusCode)}
      onShouldStartLoadWithRequest={({ url, isTopFrame }) =>
        !secureOnly || !isTopFrame || isSecure(url)
      }
      injectedJavaScriptBeforeContentLoaded={mayRecord ? undefined : BLOCK_MEDIA}
      injectedJavaScript={mayRecord ? script : `${BLOCK_MEDIA}${script ?? ''}`}
      incognito={incognito}
      cacheEnabled={!incognito}
      cacheMode={incognito ? 'LOAD_NO_CACHE' : 'LOAD_DEFAULT'}
      bounces={!isScreen}
      overScrollMode={isScreen ? 'never' : 'always'}
      setBuiltInZoomControls={!isScreen}
      hideKeyboardAccessoryView={isScreen}
      allowsInlineMediaPlayback
      mediaPlaybackRequiresUserAction={false}
      mediaCapturePermissionGrantType={mayRecord ? 'grant' : 'deny'}
      onOpenWindow={mayRecord ? openInBrowser : undefined}
    />
  );
}
