import { existsSync } from 'node:fs';
import { join } from 'node:path';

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

if (existsSync(join(__dirname, '../src/platform/testing/setup.ts')))
  require('../src/platform/testing/setup');
