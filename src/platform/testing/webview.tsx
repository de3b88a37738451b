import { View, type ViewProps } from 'react-native';

/** A web view as a test finds it: its events are fired at the view. */
export function WebView(props: ViewProps) {
  return <View testID="webview" {...props} />;
}
