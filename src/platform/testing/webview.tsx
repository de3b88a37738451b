import { View, type ViewProps } from 'react-native';

/** Replaces the web view by a view on which tests can fire its events. */
export function WebView(props: ViewProps) {
  return <View testID="webview" {...props} />;
}
