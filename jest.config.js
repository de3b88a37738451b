const preset = require('jest-expo/jest-preset');

// Packages that ship modern JavaScript, which Babel has to compile for the phone's environment.
const compiled = [
  '(jest-)?react-native',
  '@react-native(-community)?',
  '@react-native-async-storage',
  'expo(nent)?',
  '@expo(nent)?',
  '@expo-google-fonts',
  'react-navigation',
  '@react-navigation',
  '@sentry',
  'redux',
  'react-redux',
  '@redux-saga/core',
  '@redux-saga',
  '@reduxjs',
  'immer',
  'reselect',
];

// The back-end of the tests stands where the agency does, whose clock is the app's.
process.env.TZ = 'Europe/Stockholm';

module.exports = {
  ...preset,
  resolver: 'react-native-reanimated/jest/resolver',
  transformIgnorePatterns: [`/node_modules/(?!((${compiled.join('|')})(/|-|$)|\\.pnpm))`],
  moduleNameMapper: {
    ...preset.moduleNameMapper,
    // The phone's networking is native: in Node, axios and sockets run over the real thing.
    '^axios$': require.resolve('axios/dist/node/axios.cjs'),
    '^@/(.*)$': '<rootDir>/src/$1',
  },
  setupFiles: [...(preset.setupFiles ?? []), '<rootDir>/jest/mocks.ts'],
  setupFilesAfterEnv: [...(preset.setupFilesAfterEnv ?? []), '<rootDir>/jest/environment.ts'],
  testTimeout: 120_000,
  testPathIgnorePatterns: ['/node_modules/', '<rootDir>/(dev-server|e2e|scripts)/'],
  passWithNoTests: false,
};
