/*
 * Checks the text lookup against the real translation tables, for three brands and several
 * languages. Each brand gets its own copy of the module, loaded with mocked settings and a small
 * store. All copies share one `user` object, so a test switches the language by changing that
 * object before it calls `get`. The tests also cover placeholders, unknown keys, a missing store
 * and the choice of a language from the device's locale.
 */
import type { Settings } from './buildTable';

/**
 * Jest moves `jest.mock` above the imports and only lets its factory use outer variables whose
 * names start with `mock`.
 */
let mockLocale = 'sv-SE';
jest.mock('expo-localization', () => ({ getLocales: () => [{ languageTag: mockLocale }] }));

/**
 * The stores return this same object, so it must be changed, not replaced.
 */
const user = { language: 'sv' };

/** The module reads the settings of one brand when it is loaded: load it again for each brand. */
function loadTexts(settings: Settings, withStore = true): typeof import('.') {
  let lookup!: typeof import('.');
  // The isolated registry gives each brand fresh modules. Without it, the second `require` would
  // return the module built for the first brand.
  jest.isolateModules(() => {
    // `doMock` isn't moved to the top of the file as `mock` is, so it can use `settings`. It must
    // run before the module is required.
    jest.doMock('@/core/config', () => ({ Config: { APP_NAME: 'Acme', ...settings } }));
    // This has to happen inside the isolated registry, so that the store is plugged into the same
    // copy of `appStore` that the lookup uses.
    if (withStore) require('@/core/appStore').plugInStore({ getState: () => ({ user }) });
    lookup = require('.');
  });
  return lookup;
}

const qmapp = loadTexts({ ENV: 'QMAPP', SUPPORT_PHONE: '+46 1', SUPPORT_PHONE_DA: '+45 2' });
const zebapp = loadTexts({ ENV: 'ZEBAPP' });
const unnamedBrand = loadTexts({});

beforeEach(() => {
  user.language = 'sv';
});

// Each row holds a title, a brand's module, the user's language, a key and the expected text. A
// regular expression checks only part of a long text.
test.each([
  ['the text in the chosen language', qmapp, 'da', 'AVAILABLE', 'Tilgængelig'],
  ['the default English text for ZEBAPP', zebapp, 'en', 'VT_UPDATES', 'ZEB updates'],
  ["QMAPP's own English text", qmapp, 'en', 'VT_UPDATES', 'Acme updates'],
  ['the default text for a brand without a name', unnamedBrand, 'sv', 'MENU', 'Tillbaka'],
  ['a text that all brands share', zebapp, 'sv', 'MENU_BUTTON', 'Meny'],
  [
    'English if there is no text in the chosen language',
    qmapp,
    'da',
    'BOOKING_DETAILS',
    'Booking details',
  ],
  [
    'the default English text if there is no Danish one',
    zebapp,
    'da',
    'PHYSICAL_BOOKING',
    'Physical Bookings',
  ],
  [
    'the default English text if there is no default Swedish one',
    zebapp,
    'sv',
    'OTHER_BOOKING',
    'other',
  ],
  [
    'the Swedish text of other brands if there is no default text',
    zebapp,
    'sv',
    'RECURRING_BOOKING',
    'Återkommande bokningar',
  ],
  [
    'the English text of other brands if there is no default text',
    zebapp,
    'da',
    'BOOKING_DETAILS',
    'Booking details',
  ],
  [
    'an empty text if the translation table contains one',
    qmapp,
    'da',
    'QUERY_RELATED_LANGUAGE',
    '',
  ],
  ['Norwegian if the language code also has a region', qmapp, 'nor-NO', 'MENU', 'Meny'],
  ['English for an unknown language', qmapp, 'fr', 'MENU', 'Menu'],
  [
    'a text with the phone number for the chosen language',
    qmapp,
    'da',
    'INTERNET_PROBLEM_ACCEPT_BOOKING',
    /ringe \+45 2$/,
  ],
  [
    'a text without a phone number if there is none',
    zebapp,
    'da',
    'INTERNET_PROBLEM_ACCEPT_BOOKING',
    /ikke accepteret\.$/,
  ],
  [
    'the text of the only language that has one',
    qmapp,
    'sv',
    'CUSTOMER_DID_NOT_NEED_TRANSLATOR',
    'Kund hade ej behov utav tolk',
  ],
  [
    'the text of a similar key if the chosen language has none',
    qmapp,
    'da',
    'CUSTOMER_DID_NOT_NEED_TRANSLATOR',
    /^Tak! Vi har nu registreret/,
  ],
  [
    'the text of a similar key if no language has one',
    qmapp,
    'ger',
    'INPUT_END_TIME_SAME_ERROR',
    'Bitte gültige Endzeit angeben',
  ],
])('translates a text key to %s', (_, { get }, language, key, expected) => {
  user.language = language;
  expect(get(key)).toEqual(
    typeof expected === 'string' ? expected : expect.stringMatching(expected),
  );
});

test('fills each placeholder with its value, or removes it if the value is missing', () => {
  const { get } = qmapp;
  user.language = 'da';
  // Values are inserted literally and in a single pass: neither `$&` nor the placeholder inside
  // the value of `selected` is expanded.
  expect(get('BSP_ACCEPT_OTHER_GENDER', { selected: '$& {{suggested}}', suggested: 'en' })).toBe(
    'Du har bestilt $& {{suggested}} tolk. Hvis ikke $& {{suggested}} tolk er ledig er det så i orden med en tolk?',
  );
  // 0 is a real value and is shown as "0": only null and undefined leave a placeholder empty.
  // Parameters without a placeholder are ignored.
  expect(get('PLS_ENTER_THE_RANGE', { maxHours: 0, unused: 1 })).toContain('0,1 til 0 timer');
  expect(get('BOOKING_DURATION')).toBe('Bestillingsvarighed: ');
});

test("looks up texts in the user's current language, even if `locale` names another one", () => {
  const { get } = qmapp;
  // `locale` is treated like any other placeholder value, so the Swedish set by `beforeEach` still
  // applies.
  expect(get('BOOK', { locale: 'en' })).toBe('Boka');
  user.language = 'en';
  expect(get('BOOK')).toBe('Book');
});

test('returns an empty text for an unknown key, and warns only once', () => {
  const warn = jest.spyOn(console, 'warn').mockImplementation();
  // The cast to `string` gets the unknown key past the compile-time check of literal keys.
  expect([qmapp.get('NO_SUCH_KEY' as string), qmapp.get('NO_SUCH_KEY' as string)]).toEqual([
    '',
    '',
  ]);
  expect(warn).toHaveBeenCalledTimes(1);
  warn.mockRestore();
});

// Reading the language fails without a store, and `get` turns that error into an empty text.
test('returns an empty string for a text before the store is created', () => {
  expect(loadTexts({ ENV: 'QMAPP' }, false).get('MENU')).toBe('');
});

// Only the part before the first hyphen is compared, and case matters: "EN-GB" and "en_US"
// therefore count as neither English nor Danish.
test.each([
  ['da-DK', 'da'],
  ['en', 'en'],
  ['sv-FI', 'sv'],
  ['nb-NO', 'sv'],
  ['de-DE', 'sv'],
  ['EN-GB', 'sv'],
  ['en_US', 'sv'],
  ['', 'sv'],
])('maps the device language "%s" to "%s"', (device, language) => {
  // The mock reads this variable at each call, so the module needn't be loaded again.
  mockLocale = device;
  expect(qmapp.getCurrentLanguage()).toBe(language);
});
