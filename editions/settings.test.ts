import { writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { relative } from 'node:path';
import { readEdition } from './settings';

const editions = ['QMAPP', 'OLVENAPP', 'PELMARAPP', 'ZEBAPP'];

test('every edition has what it needs, and a face of its own', () => {
  const built = editions.map((edition) => readEdition(edition, {}));
  expect(built.map(({ ENV }) => ENV)).toEqual(editions);
  for (const name of ['APP_NAME', 'THEME_PRIMARY_COLOR', 'THEME_LINEAR_TOP_COLOR'] as const)
    expect(new Set(built.map((settings) => settings[name])).size).toBe(editions.length);
});

test('the environment wins, but can not turn one edition into another', () => {
  const environment = { API_PATH: 'http://localhost/', INBOX_KEY: 'secret', ENV: '/etc/profile' };
  expect(readEdition('QMAPP', environment)).toMatchObject({ ...environment, ENV: 'QMAPP' });
});

test('a build says itself whether it is staging or production, whatever the bundler calls it', () => {
  const environment = { NODE_ENV: 'production', APP_NODE_ENV: 'staging' };
  expect(readEdition('QMAPP', environment).NODE_ENV).toBe('staging');
  expect(readEdition('QMAPP', { NODE_ENV: 'production' }).NODE_ENV).toBeUndefined();
});

test('what is missing or misspelt is named', () => {
  expect(() => readEdition('QMAPP', { API_PATH: '', TENANT_ID: '' })).toThrow(
    'API_PATH, TENANT_ID',
  );
  expect(() => readEdition('OTHER', {})).toThrow('OTHER');
  writeFileSync(`${tmpdir()}/misspelt.env`, 'API_PAHT=https://api.example/');
  const misspelt = `${relative('editions', tmpdir())}/misspelt`;
  expect(() => readEdition(misspelt, {})).toThrow('API_PAHT');
});
