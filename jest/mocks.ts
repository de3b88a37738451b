import 'react-native-gesture-handler/jestSetup';

jest.mock('expo-constants', () => {
  const { readEdition, readLogo } = require('../editions/settings');
  const extra = { settings: readEdition('QMAPP', {}), logo: readLogo('QMAPP') };
  return { __esModule: true, default: { expoConfig: { extra } } };
});
jest.mock('react-native-worklets', () => require('react-native-worklets/src/mock'));
jest.mock(
  'react-native-safe-area-context',
  () => require('react-native-safe-area-context/jest/mock').default,
);

require('../src/platform/testing/setup');
