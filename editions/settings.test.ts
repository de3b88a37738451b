import { readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { relative } from 'node:path';
import { readEdition, readLogo } from './settings';

const editions = ['QMAPP', 'OLVENAPP', 'PELMARAPP', 'ZEBAPP'];

test('reads the settings of all brands, each with its own name and colours', () => {
  const built = editions.map((edition) => readEdition(edition, {}));
  expect(built.map(({ ENV }) => ENV)).toEqual(editions);
  for (const name of ['APP_NAME', 'THEME_PRIMARY_COLOR', 'THEME_LINEAR_TOP_COLOR'] as const)
    expect(new Set(built.map((settings) => settings[name])).size).toBe(editions.length);
  for (const settings of built) expect(settings.MULTIPLE_BOOKINGS).toBe('true');
});

test('uses the default of a flag that the brand does not set', () => {
  const { COST_PDF, SHOW_SALARY } = readEdition('QMAPP', {});
  expect([COST_PDF, SHOW_SALARY]).toEqual(['true', 'false']);
});

test("prefers environment variables to the settings in the brand's file, except for ENV", () => {
  const environment = { API_PATH: 'http://localhost/', INBOX_KEY: 'secret', ENV: '/etc/profile' };
  expect(readEdition('QMAPP', environment)).toMatchObject({ ...environment, ENV: 'QMAPP' });
});

test('reads NODE_ENV from APP_NODE_ENV, as Expo overwrites NODE_ENV', () => {
  const keys = { INBOX_KEY: 'secret', ONE_SIGNAL_KEY: 'push', SMSNUMBER: '031' };
  const environment = { NODE_ENV: 'production', APP_NODE_ENV: 'staging', ...keys };
  expect(readEdition('QMAPP', environment).NODE_ENV).toBe('staging');
  expect(readEdition('QMAPP', { NODE_ENV: 'production' }).NODE_ENV).toBeUndefined();
});

test.each<[string, Record<string, string>]>([
  ['API_PATH, TENANT_ID', { API_PATH: '', TENANT_ID: '' }],
  ['LANGUAGES_BASE_URL', { LANGUAGES_BASE_URL: '' }],
  ['API_DICTIONARY_PATH', { API_DICTIONARY_PATH: '' }],
  ['SCRIBONYX_URL', { SCRIBONYX_URL: '' }],
  ['INBOX_KEY, ONE_SIGNAL_KEY, SMSNUMBER', { APP_NODE_ENV: 'production' }],
])("lists a brand's missing settings: %s", (missing, environment) => {
  expect(() => readEdition('QMAPP', environment)).toThrow(`QMAPP lacks ${missing}:`);
});

test('requires no URL for the dictionary if the dictionary is off', () => {
  const environment = { API_DICTIONARY_PATH: '', DICTIONARY: 'false' };
  expect(() => readEdition('QMAPP', environment)).not.toThrow();
});

test.each(['API_PAHT=https://api.example/', 'INBOX_KEY=secret'])(
  'rejects a brand file with the misspelt or secret setting %s',
  (line) => {
    writeFileSync(`${tmpdir()}/misspelt.env`, line);
    const misspelt = `${relative('editions', tmpdir())}/misspelt`;
    expect(() => readEdition(misspelt, {})).toThrow(line.split('=')[0]);
  },
);

test('reports an unknown `ENV` and a missing logo when a brand is added', () => {
  const written = readFileSync('editions/QMAPP.env', 'utf8');
  const brand = `${relative('editions', tmpdir())}/brand`;
  writeFileSync(`${tmpdir()}/brand.env`, written);
  expect(() => readEdition(brand, {})).not.toThrow();
  expect(() => readLogo(brand)).toThrow('draw-icons');
  writeFileSync(`${tmpdir()}/brand.env`, written.replace('ENV=QMAPP', 'ENV=BRAND'));
  expect(() => readEdition(brand, {})).toThrow('ENV has to be one of QMAPP');
});

test('rejects a brand without a settings file', () => {
  expect(() => readEdition('OTHER', {})).toThrow('OTHER');
});
