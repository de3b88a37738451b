import { runInThisContext } from 'node:vm';

// The phone's own networking is native; the computer's works the same.
globalThis.fetch = runInThisContext('fetch');

jest.mock('@react-native-async-storage/async-storage', () => jest.requireActual('./asyncStorage'));
jest.mock('@sentry/react-native', () => jest.requireActual('./sentry'));
jest.mock('expo-file-system', () => jest.requireActual('./fileSystem'));
jest.mock('expo-network', () => jest.requireActual('./network'));
jest.mock('expo-secure-store', () => jest.requireActual('./secureStore'));
jest.mock('react-native-onesignal', () => jest.requireActual('./oneSignal'));
