const preset = require('jest-expo/jest-preset');

// Packages that Babel has to compile, as they ship modern JavaScript.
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

// Set the agency's time zone for the development server. It can't do this itself here: in Jest, its
// `process.env` is only a copy.
process.env.TZ = 'Europe/Stockholm';

module.exports = {
  ...preset,
  resolver: 'react-native-reanimated/jest/resolver',
  transformIgnorePatterns: [`/node_modules/(?!((${compiled.join('|')})(/|-|$)|\\.pnpm))`],
  moduleNameMapper: {
    ...preset.moduleNameMapper,
    // The React Native preset would choose the browser version of axios. The tests make real requests
    // from Node.
    '^axios$': require.resolve('axios/dist/node/axios.cjs'),
    '^@/(.*)$': '<rootDir>/src/$1',
  },
  setupFiles: [...(preset.setupFiles ?? []), '<rootDir>/jest/mocks.ts'],
  setupFilesAfterEnv: [...(preset.setupFilesAfterEnv ?? []), '<rootDir>/jest/environment.ts'],
  testTimeout: 120_000,
  testPathIgnorePatterns: ['/node_modules/', '<rootDir>/(dev-server|e2e|scripts)/'],
  // dist/native contains a copy of package.json. Jest would warn that two packages have one name.
  modulePathIgnorePatterns: ['<rootDir>/dist/'],
  passWithNoTests: false,
};
