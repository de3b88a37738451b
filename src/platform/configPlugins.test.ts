import { execFileSync } from 'node:child_process';
import { siteLinks } from './configPlugins';

const line = { SIP_SOCKET_PATH: 'wss://line.example' };

const ask = (tool: string, options: string[], settings: object = {}) => {
  const env = { ...process.env, EXPO_OFFLINE: '1', ...settings };
  return JSON.parse(execFileSync(`node_modules/.bin/${tool}`, options, { encoding: 'utf8', env }));
};

const { locales, _internal } = ask('expo', ['config', '--type', 'introspect', '--json'], line);
const { ios, android } = _internal.modResults;

test('an iPhone has a reason in every language for all that the app may ask for', () => {
  const asked = Object.keys(ios.infoPlist).filter((key) => key.endsWith('UsageDescription'));
  expect(Object.keys(locales)).toEqual(['en', 'sv', 'da', 'nb', 'de']);
  for (const { ios } of Object.values<any>(locales))
    expect(Object.keys(ios).sort()).toEqual(asked.sort());
});

test('an Android phone in Arabic doesn’t mirror the app', () => {
  expect(android.manifest.manifest.application[0].$['android:supportsRtl']).toBe('false');
});

test('only who has a line to call carries a telephone', () => {
  const carried = (settings?: object) => {
    const options = ['react-native-config', '--platform', 'android', '--json'];
    const { dependencies } = ask('expo-modules-autolinking', options, settings);
    return Object.keys(dependencies).filter((name) => /webrtc|incall/.test(name));
  };
  expect(carried()).toEqual([]);
  expect(carried(line)).toEqual(['react-native-incall-manager', 'react-native-webrtc']);
});

test.each([
  ['https://www.agency.example', 'true', ['/public/', '/password/reset/', '/register']],
  ['https://www.agency.example/', 'false', ['/public/', '/password/reset/']],
  ['http://localhost:4600', 'true', undefined],
  [undefined, 'true', undefined],
])('with the site %s, and registration %s, phones open %j', (BASE_URL, REGISTER, places) => {
  const { associatedDomains, intentFilters } = siteLinks({ BASE_URL, REGISTER });
  expect(associatedDomains[0]).toBe(places && 'applinks:www.agency.example');
  expect(intentFilters[0]?.data.map(({ pathPrefix }) => pathPrefix)).toEqual(places);
});
