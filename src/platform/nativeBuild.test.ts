import { execFileSync } from 'node:child_process';
import { siteLinks } from './nativeBuild';

test('an iPhone has a reason in every language for all that the app may ask for', () => {
  const build = ['config', '--type', 'introspect', '--json'];
  const env = { ...process.env, EXPO_OFFLINE: '1' };
  const { locales, _internal } = JSON.parse(
    execFileSync('node_modules/.bin/expo', build, { encoding: 'utf8', env }),
  );
  const asked = Object.keys(_internal.modResults.ios.infoPlist).filter((key) =>
    key.endsWith('UsageDescription'),
  );
  expect(Object.keys(locales)).toEqual(['en', 'sv', 'da', 'nb', 'de']);
  for (const { ios } of Object.values<any>(locales))
    expect(Object.keys(ios).sort()).toEqual(asked.sort());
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
