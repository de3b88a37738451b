import { readFileSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { relative } from 'node:path';
import { readEdition, readLogo } from './settings';

const editions = ['QMAPP', 'OLVENAPP', 'PELMARAPP', 'ZEBAPP'];

test('every edition has what it needs, and a face of its own', () => {
  const built = editions.map((edition) => readEdition(edition, {}));
  expect(built.map(({ ENV }) => ENV)).toEqual(editions);
  for (const name of ['APP_NAME', 'THEME_PRIMARY_COLOR', 'THEME_LINEAR_TOP_COLOR'] as const)
    expect(new Set(built.map((settings) => settings[name])).size).toBe(editions.length);
  // Their customers all order several bookings for one interpreter, who takes them together.
  for (const settings of built) expect(settings.MULTIPLE_BOOKINGS).toBe('true');
});

test('a switch that an edition leaves out is on or off for all who ask', () => {
  const { COST_PDF, SHOW_SALARY } = readEdition('QMAPP', {});
  expect([COST_PDF, SHOW_SALARY]).toEqual(['true', 'false']);
});

test('the environment wins, but can not turn one edition into another', () => {
  const environment = { API_PATH: 'http://localhost/', INBOX_KEY: 'secret', ENV: '/etc/profile' };
  expect(readEdition('QMAPP', environment)).toMatchObject({ ...environment, ENV: 'QMAPP' });
});

test('a build says itself whether it is staging or production, whatever the bundler calls it', () => {
  const keys = { INBOX_KEY: 'secret', ONE_SIGNAL_KEY: 'push', SMSNUMBER: '031' };
  const environment = { NODE_ENV: 'production', APP_NODE_ENV: 'staging', ...keys };
  expect(readEdition('QMAPP', environment).NODE_ENV).toBe('staging');
  expect(readEdition('QMAPP', { NODE_ENV: 'production' }).NODE_ENV).toBeUndefined();
});

test.each<[string, Record<string, string>, string | undefined]>([
  ['its back-end', { API_PATH: '', TENANT_ID: '' }, 'API_PATH, TENANT_ID'],
  ['the list of languages', { LANGUAGES_BASE_URL: '' }, 'LANGUAGES_BASE_URL'],
  ['a dictionary that it offers', { API_DICTIONARY_PATH: '' }, 'API_DICTIONARY_PATH'],
  ['one that it does not offer', { API_DICTIONARY_PATH: '', DICTIONARY: 'false' }, undefined],
  ['text translations that it offers', { SCRIBONYX_URL: '' }, 'SCRIBONYX_URL'],
  [
    'keys, once it is for users',
    { APP_NODE_ENV: 'production' },
    'INBOX_KEY, ONE_SIGNAL_KEY, SMSNUMBER',
  ],
])('an edition without %s is named or built', (_what, environment, missing) => {
  const build = () => readEdition('QMAPP', environment);
  if (missing) expect(build).toThrow(`QMAPP lacks ${missing}`);
  else expect(build).not.toThrow();
});

test.each(['API_PAHT=https://api.example/', 'INBOX_KEY=secret'])(
  'a file may not say %s: it is misspelt, or secret',
  (line) => {
    writeFileSync(`${tmpdir()}/misspelt.env`, line);
    const misspelt = `${relative('editions', tmpdir())}/misspelt`;
    expect(() => readEdition(misspelt, {})).toThrow(line.split('=')[0]);
  },
);

test('a new brand has the words and rules of one that there is, and waits for its logo', () => {
  const written = readFileSync('editions/QMAPP.env', 'utf8');
  const brand = `${relative('editions', tmpdir())}/brand`;
  writeFileSync(`${tmpdir()}/brand.env`, written);
  expect(() => readEdition(brand, {})).not.toThrow();
  expect(() => readLogo(brand)).toThrow('draw-icons');
  writeFileSync(`${tmpdir()}/brand.env`, written.replace('ENV=QMAPP', 'ENV=BRAND'));
  expect(() => readEdition(brand, {})).toThrow('ENV has to be one of QMAPP');
});

test('an edition that nobody wrote is none', () => {
  expect(() => readEdition('OTHER', {})).toThrow('OTHER');
});
