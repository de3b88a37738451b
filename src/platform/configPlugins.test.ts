/*
 * Checks the native settings of the app in two ways: by running Expo's command-line tools and
 * reading the JSON they print, and by calling `siteLinks` directly. The config is evaluated once,
 * with a phone line, and the first two tests share the result.
 */
import { execFileSync } from 'node:child_process';
import { siteLinks } from './configPlugins';

const phoneLine = { SIP_SOCKET_PATH: 'wss://line.example' };

/**
 * The path is relative, so the tests must run from the folder that contains `node_modules`.
 * `settings` comes last to override the inherited environment. A tool that fails or prints
 * anything besides JSON makes this throw.
 */
const run = (tool: string, options: string[], settings: object = {}) => {
  const env = { ...process.env, EXPO_OFFLINE: '1', ...settings };
  return JSON.parse(execFileSync(`node_modules/.bin/${tool}`, options, { encoding: 'utf8', env }));
};

const { locales, _internal } = run('expo', ['config', '--type', 'introspect', '--json'], phoneLine);
const { ios, android } = _internal.modResults;

test('has a text in each language for all permissions that iOS can ask for', () => {
  const permissions = Object.keys(ios.infoPlist).filter((key) => key.endsWith('UsageDescription'));
  expect(Object.keys(locales)).toEqual(['en', 'sv', 'da', 'nb', 'de']);
  // This `ios` hides the outer one: it holds the texts of a single language. Both lists are sorted
  // because the order of the keys doesn't matter.
  for (const { ios } of Object.values<any>(locales))
    expect(Object.keys(ios).sort()).toEqual(permissions.sort());
});

test("doesn't mirror the layout on Android devices in Arabic", () => {
  expect(android.manifest.manifest.application[0].$['android:supportsRtl']).toBe('false');
});

test('includes WebRTC only for brands with a phone line', () => {
  const callModules = (settings?: object) => {
    const options = ['react-native-config', '--platform', 'android', '--json'];
    const { dependencies } = run('expo-modules-autolinking', options, settings);
    return Object.keys(dependencies).filter((name) => /webrtc|incall/.test(name));
  };
  // Without settings, the tool sees only the inherited environment, so `SIP_SOCKET_PATH` must not
  // be set where the tests run.
  expect(callModules()).toEqual([]);
  expect(callModules(phoneLine)).toEqual(['react-native-incall-manager', 'react-native-webrtc']);
});

test.each([
  [
    'opens links to the website in the app',
    'https://www.agency.example',
    'true',
    ['/public/', '/password/reset/', '/register'],
  ],
  [
    'opens no registration links if the app has no registration',
    'https://www.agency.example/',
    'false',
    ['/public/', '/password/reset/'],
  ],
  ['opens no links without https', 'http://localhost:4600', 'true', undefined],
  ['opens no links if the brand has no website', undefined, 'true', undefined],
])('%s', (_, BASE_URL, REGISTER, paths) => {
  const { associatedDomains, intentFilters } = siteLinks({ BASE_URL, REGISTER });
  // Without paths, `&&` yields undefined, which is also what the first entry of an empty list
  // gives. So the same two checks cover brands with and without links.
  expect(associatedDomains[0]).toBe(paths && 'applinks:www.agency.example');
  expect(intentFilters[0]?.data.map(({ pathPrefix }) => pathPrefix)).toEqual(paths);
});
