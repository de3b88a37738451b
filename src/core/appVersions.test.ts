import { compareVersions, convertVersion2Int } from './appVersions';

test.each([
  ['2.4.1', '2.4.0', 1],
  ['2.5.0', '2.4.0', 10],
  ['2.4.0', '2.4.0', 0],
  ['2.4', '2.4.0', 0],
  ['2.10.0', '2.9.9', 10],
  ['2.9.9', '2.10.0', -10],
  ['2.3.9', '2.4', -10],
  ['1.0.10', '1.0.9', 1],
  ['3.0', '2.4.1 (55)', 100],
])(
  'compares version %s in the store with the installed version %s: difference %d',
  (store, running, difference) => {
    expect(compareVersions(store, running)).toBe(difference);
  },
);

test.each([
  ['2.4.1', 241],
  ['10.0.2', 1002],
  ['2.4.1 beta2', 241],
  ['beta', Number.NaN],
  ['', undefined],
  [undefined, undefined],
])('converts the version "%s" to the number %s', (version, number) => {
  expect(convertVersion2Int(version)).toBe(number);
});
