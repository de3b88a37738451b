import { View, type ViewProps } from 'react-native';

export function WebView(props: ViewProps) {
  return <View testID="webview" {...props} />;
}
