import 'react-native-gesture-handler/jestSetup';

jest.mock('expo-constants', () => {
  const { readEdition, readLogo } = require('../editions/settings');
  const settings = readEdition('QMAPP', {});
  // Never send requests to the brand's real server: until a test starts a server, all of them fail.
  for (const [name, value] of Object.entries(settings))
    if (/PATH$|^LANGUAGES/.test(name))
      settings[name] = String(value).replace(/:\/\/[^/]+/, '://127.0.0.1:9');
  const extra = { settings, logo: readLogo('QMAPP') };
  return { __esModule: true, default: { expoConfig: { extra } } };
});
jest.mock('react-native-worklets', () => require('react-native-worklets/src/mock'));
jest.mock(
  'react-native-safe-area-context',
  () => require('react-native-safe-area-context/jest/mock').default,
);

require('../src/platform/testing/setup');
