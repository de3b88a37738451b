import { registerRootComponent } from 'expo';
import { Text } from 'react-native';

/** The least that the framework can show: what the app is measured against. */
registerRootComponent(() => <Text>Ready</Text>);
