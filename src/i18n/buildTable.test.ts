import { buildTable } from './buildTable';

const settings = {
  APP_NAME: 'Acme $& Tolk',
  SUPPORT_PHONE: '+46 1',
  SUPPORT_PHONE_DA: '+45 2',
  SUPPORT_EMAIL: 'help@acme.example',
  SALES_PHONE: '',
};

test.each([
  [
    'fills in a setting that occurs twice',
    '{{APP_NAME}}: {{APP_NAME}}!',
    'Acme $& Tolk: Acme $& Tolk!',
  ],
  [
    'keeps placeholders that are filled later',
    '{{APP_NAME}} {{number}}',
    'Acme $& Tolk {{number}}',
  ],
  ['keeps an optional part', 'Failed.[[\n\nCall {{SUPPORT_PHONE}}.]]', 'Failed.\n\nCall +46 1.'],
  [
    'removes an optional part without its setting',
    'Failed.[[\n\nCall {{SALES_PHONE}}.]]',
    'Failed.',
  ],
  [
    'removes an optional part if one of its settings is missing',
    'Hi[[ {{APP_NAME}} {{NO_SUCH}}]][[ {{APP_NAME}}]]',
    'Hi Acme $& Tolk',
  ],
  ['removes a missing setting outside of an optional part', 'Call {{SALES_PHONE}}', 'Call '],
  [
    'splits an e-mail address into its two parts',
    '{{SUPPORT_EMAIL_USER}} (at) {{SUPPORT_EMAIL_DOMAIN}}',
    'help (at) acme.example',
  ],
  [
    'removes both parts of a missing e-mail address',
    '[[{{SALES_EMAIL_USER}} (at) {{SALES_EMAIL_DOMAIN}}]]',
    '',
  ],
])('%s', (_, text, expected) => {
  expect(buildTable({ KEY: text }, settings, 'en')).toEqual({ KEY: expected });
});

test('fills placeholders with the setting for the language, or else with the general setting', () => {
  const texts = { CALL: '{{SUPPORT_PHONE}}', MAIL: '{{SUPPORT_EMAIL}}' };
  expect(buildTable(texts, settings, 'da')).toEqual({ CALL: '+45 2', MAIL: 'help@acme.example' });
  expect(buildTable(texts, settings, 'nor')).toEqual({ CALL: '+46 1', MAIL: 'help@acme.example' });
});
