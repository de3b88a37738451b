import type { ComponentProps } from 'react';
import { WebView as NativeWebView } from 'react-native-webview';

import { openLink } from './links';
import { isSecure } from './secureAddress';

export interface WebViewProps {
  /** The page's address, or a page of the app's own. */
  source: { uri: string } | { html: string; baseUrl?: string };
  /** What the page is, for those who can't see it. */
  title: string;
  /** Every text that a page posts to the app, and the address of that page or its site. */
  onMessage?(text: string, from: string): void;
  /** True while a page loads; false when it is there or failed. Phones also say which one. */
  onLoading?(loading: boolean, address?: string): void;
  /** The page could not be loaded. With an HTTP status, what the server says of that is shown. */
  onError?(reason: string, status?: number): void;
  /** Runs in the page after every load, where the system allows it. */
  script?: string;
  /** Nothing that the page stores survives the view. */
  incognito?: boolean;
  /** The page may use the camera and the microphone, without asking the user each time. Others may not. */
  mayRecord?: boolean;
  /** Shows only pages that nobody on the way can change. */
  secureOnly?: boolean;
  /** The page keeps still like a screen of the app: it neither bounces nor has zoom buttons. */
  isScreen?: boolean;
}

/**
 * Android lets every page of an app see and hear once the app may. Its web view has no say in that, so the
 * page itself loses the way there: as soon as it begins, and again where that came too early.
 */
const KEEP_OUT = `
  for (const { prototype } of [window.Navigator, window.MediaDevices].filter(Boolean))
    for (const name of ['getUserMedia', 'webkitGetUserMedia']) delete prototype[name];
`;

type OpenWindow = NonNullable<ComponentProps<typeof NativeWebView>['onOpenWindow']>;

/** A link in a meeting's chat would take the call's place on an iPhone, and could see and hear its user. */
const openOutside: OpenWindow = ({ nativeEvent }) =>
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
      injectedJavaScriptBeforeContentLoaded={mayRecord ? undefined : KEEP_OUT}
      injectedJavaScript={mayRecord ? script : `${KEEP_OUT}${script ?? ''}`}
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
      onOpenWindow={mayRecord ? openOutside : undefined}
    />
  );
}
