import { View, type ViewProps } from 'react-native';

/** Renders a view on which tests can fire the events of a web view. */
export function WebView(props: ViewProps) {
  return <View testID="webview" {...props} />;
}
