/*
 * Replaces native modules with JavaScript mocks before the tests load them, and supplies the
 * settings of the edition `QMAPP` through `expo-constants`.
 */
import 'react-native-gesture-handler/jestSetup';

jest.mock('expo-constants', () => ({
  __esModule: true,
  default: {
    expoConfig: { extra: { settings: require('../editions/settings').readEdition('QMAPP', {}) } },
  },
}));
jest.mock('react-native-worklets', () => require('react-native-worklets/src/mock'));
jest.mock(
  'react-native-safe-area-context',
  () => require('react-native-safe-area-context/jest/mock').default,
);

require('../src/platform/testing/setup');
