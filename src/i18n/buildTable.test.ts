import { buildTable } from './buildTable';

const settings = {
  APP_NAME: 'Acme $& Tolk',
  SUPPORT_PHONE: '+46 1',
  SUPPORT_PHONE_DA: '+45 2',
  SUPPORT_EMAIL: 'help@acme.example',
  SALES_PHONE: '',
};

test.each([
  ['a setting, wherever it stands', '{{APP_NAME}}: {{APP_NAME}}!', 'Acme $& Tolk: Acme $& Tolk!'],
  ["the caller's places stay open", '{{APP_NAME}} {{number}}', 'Acme $& Tolk {{number}}'],
  ['an optional piece', 'Failed.[[\n\nCall {{SUPPORT_PHONE}}.]]', 'Failed.\n\nCall +46 1.'],
  ['an optional piece without its setting', 'Failed.[[\n\nCall {{SALES_PHONE}}.]]', 'Failed.'],
  [
    'one of two settings missing',
    'Hi[[ {{APP_NAME}} {{NO_SUCH}}]][[ {{APP_NAME}}]]',
    'Hi Acme $& Tolk',
  ],
  ['a missing setting outside a piece', 'Call {{SALES_PHONE}}', 'Call '],
  [
    'both sides of an address',
    '{{SUPPORT_EMAIL_USER}} (at) {{SUPPORT_EMAIL_DOMAIN}}',
    'help (at) acme.example',
  ],
  ['a missing address', '[[{{SALES_EMAIL_USER}} (at) {{SALES_EMAIL_DOMAIN}}]]', ''],
])('%s', (_, text, expected) => {
  expect(buildTable({ KEY: text }, settings, 'en')).toEqual({ KEY: expected });
});

test("a language's own setting comes first, and serves no other language", () => {
  const texts = { CALL: '{{SUPPORT_PHONE}}', MAIL: '{{SUPPORT_EMAIL}}' };
  expect(buildTable(texts, settings, 'da')).toEqual({ CALL: '+45 2', MAIL: 'help@acme.example' });
  expect(buildTable(texts, settings, 'nor')).toEqual({ CALL: '+46 1', MAIL: 'help@acme.example' });
});
