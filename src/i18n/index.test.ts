import type { Settings } from './buildTable';

let mockLocale = 'sv-SE';
jest.mock('expo-localization', () => ({ getLocales: () => [{ languageTag: mockLocale }] }));

const user = { language: 'sv' };

/** The lookup is built for one edition, so each edition gets a fresh one. */
function edition(settings: Settings, withStore = true): typeof import('.') {
  let lookup!: typeof import('.');
  jest.isolateModules(() => {
    jest.doMock('@/core/config', () => ({ Config: { APP_NAME: 'Acme', ...settings } }));
    if (withStore) require('@/core/appStore').plugInStore({ getState: () => ({ user }) });
    lookup = require('.');
  });
  return lookup;
}

const listed = edition({ ENV: 'QMAPP', SUPPORT_PHONE: '+46 1', SUPPORT_PHONE_DA: '+45 2' });
const other = edition({ ENV: 'ZEBAPP' });
const unnamed = edition({});

beforeEach(() => {
  user.language = 'sv';
});

test.each([
  ['the own table', listed, 'da', 'AVAILABLE', 'Tilgængelig'],
  ["the edition's own English", other, 'en', 'VT_UPDATES', 'ZEB updates'],
  ["a listed edition's English", listed, 'en', 'VT_UPDATES', 'Acme updates'],
  ['an edition without a name', unnamed, 'sv', 'MENU', 'Tillbaka'],
  ["a control's word beside the edition's own", other, 'sv', 'MENU_BUTTON', 'Meny'],
  ['English for what the language lacks', listed, 'da', 'BOOKING_DETAILS', 'Booking details'],
  [
    "the edition's English before the full one",
    other,
    'da',
    'PHYSICAL_BOOKING',
    'Physical Bookings',
  ],
  ["the edition's English before the full Swedish", other, 'sv', 'OTHER_BOOKING', 'other'],
  [
    'the full Swedish where the edition is silent',
    other,
    'sv',
    'RECURRING_BOOKING',
    'Återkommande bokningar',
  ],
  ['the full English in the same way', other, 'da', 'BOOKING_DETAILS', 'Booking details'],
  ['an empty text', listed, 'da', 'QUERY_RELATED_LANGUAGE', ''],
  ['a code with a region', listed, 'nor-NO', 'MENU', 'Meny'],
  ['an unknown language', listed, 'fr', 'MENU', 'Menu'],
  [
    "a language's own phone number",
    listed,
    'da',
    'INTERNET_PROBLEM_ACCEPT_BOOKING',
    /ringe \+45 2$/,
  ],
  ['no phone number at all', other, 'da', 'INTERNET_PROBLEM_ACCEPT_BOOKING', /ikke accepteret\.$/],
  [
    'a key of its own in one table',
    listed,
    'sv',
    'CUSTOMER_DID_NOT_NEED_TRANSLATOR',
    'Kund hade ej behov utav tolk',
  ],
  [
    'a stand-in elsewhere',
    listed,
    'da',
    'CUSTOMER_DID_NOT_NEED_TRANSLATOR',
    /^Tak! Vi har nu registreret/,
  ],
  [
    'a stand-in for a key of no table',
    listed,
    'ger',
    'INPUT_END_TIME_SAME_ERROR',
    'Bitte gültige Endzeit angeben',
  ],
])('%s answers', (_, { get }, language, key, expected) => {
  user.language = language;
  expect(get(key)).toEqual(
    typeof expected === 'string' ? expected : expect.stringMatching(expected),
  );
});

test('fills every place with the value as it is, and leaves out what is not given', () => {
  const { get } = listed;
  user.language = 'da';
  expect(get('BSP_ACCEPT_OTHER_GENDER', { selected: '$& {{suggested}}', suggested: 'en' })).toBe(
    'Du har bestilt $& {{suggested}} tolk. Hvis ikke $& {{suggested}} tolk er ledig er det så i orden med en tolk?',
  );
  expect(get('PLS_ENTER_THE_RANGE', { maxHours: 0, unused: 1 })).toContain('0,1 til 0 timer');
  expect(get('BOOKING_DURATION')).toBe('Bestillingsvarighed: ');
});

test('a change of language shows at the next lookup, whatever locale the caller passes', () => {
  const { get } = listed;
  expect(get('BOOK', { locale: 'en' })).toBe('Boka');
  user.language = 'en';
  expect(get('BOOK')).toBe('Book');
});

test('a key that no table holds gives an empty text, and is reported once', () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation();
  expect([listed.get('NO_SUCH_KEY' as string), listed.get('NO_SUCH_KEY' as string)]).toEqual([
    '',
    '',
  ]);
  expect(warn).toHaveBeenCalledTimes(1);
  warn.mockRestore();
});

test('before the store is created there is no text, and no error', () => {
  expect(edition({ ENV: 'QMAPP' }, false).get('MENU')).toBe('');
});

test.each([
  ['da-DK', 'da'],
  ['en', 'en'],
  ['sv-FI', 'sv'],
  ['nb-NO', 'sv'],
  ['de-DE', 'sv'],
  ['EN-GB', 'sv'],
  ['en_US', 'sv'],
  ['', 'sv'],
])('a device set to "%s" starts in "%s"', (device, language) => {
  mockLocale = device;
  expect(listed.getCurrentLanguage()).toBe(language);
});
