import type { ExpoConfig } from 'expo/config';
import { assetsOf, chosenEdition, readEdition, readLogo } from './editions/settings.ts';
import { loginTexts } from './src/i18n/loginTexts.ts';
import {
  androidPermissions,
  blockedPermissions,
  infoPlist,
  nativePlugins,
  siteLinks,
} from './src/platform/configPlugins.ts';
import {
  withLargerDatabase,
  withLinkQueries,
  withPushSounds,
  withSingleUseLinks,
} from './src/platform/nativeProjectChanges.ts';
import { locales, permissionTexts } from './src/platform/permissionTexts.ts';

const edition = chosenEdition();
const settings = readEdition(edition);
const id = `com.vantorel.${edition.toLowerCase()}`;
const assets = assetsOf(edition);
const backgroundColor = settings.THEME_PRIMARY_COLOR!;
const { associatedDomains, intentFilters } = siteLinks(settings);

const config: ExpoConfig = {
  name: settings.APP_NAME!,
  slug: 'vantorel',
  scheme: 'vtapp',
  version: '1.0.0',
  orientation: 'default',
  icon: `${assets}/icon.png`,
  userInterfaceStyle: 'light',
  runtimeVersion: { policy: 'appVersion' },
  locales,
  ios: {
    bundleIdentifier: id,
    supportsTablet: true,
    associatedDomains,
    infoPlist: infoPlist(settings, permissionTexts.en),
  },
  android: {
    package: id,
    permissions: androidPermissions(settings),
    blockedPermissions,
    intentFilters,
    adaptiveIcon: { foregroundImage: `${assets}/adaptive-icon.png`, backgroundColor },
  },
  web: {
    bundler: 'metro',
    output: 'single',
    name: settings.APP_NAME,
    favicon: `${assets}/favicon.png`,
  },
  plugins: [
    ...nativePlugins(settings, permissionTexts.en, `${assets}/notification.png`),
    ['expo-splash-screen', { image: `${assets}/splash.png`, imageWidth: 120, backgroundColor }],
  ],
  // On the web, keep the login's chunk small: by default, it would also contain the modules that
  // several later screens share.
  experiments: { chunking: { mode: 'granular' } },
  extra: {
    settings,
    logo: readLogo(edition),
    loginTexts: loginTexts(settings),
    // The app doesn't use Expo Router, but Expo's CLI takes src/app for the folder of its routes,
    // and prints a warning. Prevent that with a folder that doesn't exist.
    router: { root: 'app' },
  },
};

export default withPushSounds(withLinkQueries(withSingleUseLinks(withLargerDatabase(config))));
