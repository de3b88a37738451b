import { registerRootComponent } from 'expo';
import { Text } from 'react-native';

/** The smallest possible page with React Native: the baseline for the app. */
registerRootComponent(() => <Text>Ready</Text>);
