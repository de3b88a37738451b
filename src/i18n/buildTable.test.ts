/*
 * Checks how a brand's settings are filled into texts: repeated and unknown placeholders, optional
 * parts in double square brackets, split e-mail addresses and settings for one language.
 */
import { buildTable } from './buildTable';

/**
 * `$&` in the name would insert the matched placeholder if it were used as a replacement string,
 * so it shows that values are inserted literally. The empty `SALES_PHONE` counts as missing.
 */
const settings = {
  APP_NAME: 'Acme $& Tolk',
  SUPPORT_PHONE: '+46 1',
  SUPPORT_PHONE_DA: '+45 2',
  SUPPORT_EMAIL: 'help@acme.example',
  SALES_PHONE: '',
};

// Only upper-case names count as settings, which is why `{{number}}` stays for the later lookup.
// Outside of an optional part, a missing setting leaves the surrounding text as it is, even the
// space in "Call ".
test.each([
  [
    'fills in a setting that occurs twice in a text',
    '{{APP_NAME}}: {{APP_NAME}}!',
    'Acme $& Tolk: Acme $& Tolk!',
  ],
  [
    "keeps placeholders of a text that aren't settings of the brand",
    '{{APP_NAME}} {{number}}',
    'Acme $& Tolk {{number}}',
  ],
  [
    'keeps an optional part of a text if its setting exists',
    'Failed.[[\n\nCall {{SUPPORT_PHONE}}.]]',
    'Failed.\n\nCall +46 1.',
  ],
  [
    'removes an optional part of a text if its setting is missing',
    'Failed.[[\n\nCall {{SALES_PHONE}}.]]',
    'Failed.',
  ],
  [
    'removes an optional part of a text if one of its settings is missing',
    'Hi[[ {{APP_NAME}} {{NO_SUCH}}]][[ {{APP_NAME}}]]',
    'Hi Acme $& Tolk',
  ],
  [
    'removes a placeholder without a setting outside of an optional part',
    'Call {{SALES_PHONE}}',
    'Call ',
  ],
  [
    'fills in the two parts of an e-mail address separately',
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

test("fills placeholders in texts with the language's setting, or else the general one", () => {
  const texts = { CALL: '{{SUPPORT_PHONE}}', MAIL: '{{SUPPORT_EMAIL}}' };
  expect(buildTable(texts, settings, 'da')).toEqual({ CALL: '+45 2', MAIL: 'help@acme.example' });
  // There is no `SUPPORT_PHONE_NOR`, so the general number is used.
  expect(buildTable(texts, settings, 'nor')).toEqual({ CALL: '+46 1', MAIL: 'help@acme.example' });
});
