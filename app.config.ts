import type { ExpoConfig } from 'expo/config';
import { readEdition } from './editions/settings';

const edition = process.env.EDITION || 'QMAPP';
const settings = readEdition(edition);
const id = `com.vantorel.${edition.toLowerCase()}`;

const config: ExpoConfig = {
  name: settings.APP_NAME!,
  slug: 'vantorel',
  scheme: 'vtapp',
  version: '1.0.0',
  orientation: 'default',
  icon: `./assets/${edition.toLowerCase()}/icon.png`,
  userInterfaceStyle: 'light',
  runtimeVersion: { policy: 'appVersion' },
  ios: { bundleIdentifier: id, supportsTablet: true },
  android: { package: id, permissions: ['CALL_PHONE'] },
  web: { bundler: 'metro', output: 'single', name: settings.APP_NAME },
  plugins: [],
  extra: { settings },
};

export default config;
