import { runInThisContext } from 'node:vm';

// React Native's networking is native code, which Jest can't run. Use Node's instead.
globalThis.fetch = runInThisContext('fetch');
globalThis.WebSocket = runInThisContext('WebSocket');

// Node parses dates in many formats, but Hermes only ISO 8601 and the format of `toString`. Reject
// the others here as well.
globalThis.Date = new Proxy(Date, {
  construct(date, parts, newTarget) {
    const isUnsupported = typeof parts[0] === 'string' && !/^\d{4}(-|$)|GMT/.test(parts[0]);
    return Reflect.construct(date, isUnsupported ? [NaN] : parts, newTarget);
  },
});

jest.mock('@react-native-async-storage/async-storage', () => jest.requireActual('./asyncStorage'));
jest.mock('@sentry/react-native', () => jest.requireActual('./sentry'));
jest.mock('expo-audio', () => jest.requireActual('./audio'));
jest.mock('expo-calendar', () => jest.requireActual('./calendar'));
jest.mock('expo-document-picker', () => jest.requireActual('./documentPicker'));
jest.mock('expo-file-system', () => jest.requireActual('./fileSystem'));
jest.mock('expo-image-manipulator', () => jest.requireActual('./imageManipulator'));
jest.mock('expo-image-picker', () => jest.requireActual('./imagePicker'));
jest.mock('expo-location', () => jest.requireActual('./location'));
jest.mock('expo-mail-composer', () => jest.requireActual('./mailComposer'));
jest.mock('expo-network', () => jest.requireActual('./network'));
jest.mock('expo-secure-store', () => jest.requireActual('./secureStore'));
jest.mock('expo-splash-screen', () => jest.requireActual('./splashScreen'));
jest.mock('react-native-blob-util', () => jest.requireActual('./blobUtil'));
jest.mock('react-native-maps', () => jest.requireActual('./maps'));
jest.mock('react-native-onesignal', () => jest.requireActual('./oneSignal'));
jest.mock('react-native-watch-connectivity', () => jest.requireActual('./watchConnectivity'));
jest.mock('react-native-webview', () => jest.requireActual('./webview'));
