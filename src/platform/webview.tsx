import { WebView as NativeWebView } from 'react-native-webview';

export interface WebViewProps {
  /** The page's address, or a page of the app's own. */
  source: { uri: string } | { html: string; baseUrl?: string };
  /** What the page is, for those who can't see it. */
  title: string;
  /** Every text that the page posts to the app. */
  onMessage?(text: string): void;
  /** True while the page loads; false when it is there or failed. */
  onLoading?(loading: boolean): void;
  /** The page could not be loaded. */
  onError?(reason: string): void;
  /** Runs in the page after every load, where the system allows it. */
  script?: string;
  /** Nothing that the page stores survives the view. */
  incognito?: boolean;
  /** The page may use the camera and the microphone without asking the user each time. */
  mayRecord?: boolean;
}

export function WebView({
  source,
  title,
  onMessage,
  onLoading,
  onError,
  script,
  incognito,
  mayRecord,
}: WebViewProps) {
  return (
    <NativeWebView
      source={source}
      accessibilityLabel={title}
      onMessage={({ nativeEvent }) => onMessage?.(nativeEvent.data)}
      onLoadProgress={({ nativeEvent }) => onLoading?.(nativeEvent.progress !== 1)}
      onLoadEnd={() => onLoading?.(false)}
      onError={({ nativeEvent }) => {
        onLoading?.(false);
        onError?.(nativeEvent.description);
      }}
      injectedJavaScript={script}
      incognito={incognito}
      cacheEnabled={!incognito}
      allowsInlineMediaPlayback
      mediaPlaybackRequiresUserAction={false}
      mediaCapturePermissionGrantType={mayRecord ? 'grant' : 'prompt'}
    />
  );
}
