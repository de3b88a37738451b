import da from './tables/da.json';
import enDefault from './tables/en-default.json';
import en from './tables/en.json';
import ger from './tables/ger.json';
import nor from './tables/nor.json';
import svDefault from './tables/sv-default.json';
import sv from './tables/sv.json';
import sharedTexts from './sharedTexts.json';
import exceptions from './testExceptions.json';

type Texts = Record<string, string>;

const tables: Record<string, Texts> = {
  en,
  'en-default': enDefault,
  sv,
  'sv-default': svDefault,
  da,
  nor,
  ger,
};
const names = Object.keys(tables);
const onlyIn: Texts = exceptions.onlyIn;
const placeholders: Texts = exceptions.placeholders;
const leftInEnglish: Texts = exceptions.leftInEnglish;

const isListed = (entry: string | undefined, name: string) =>
  entry === 'all' || !!entry?.split(' ').includes(name);

/**
 * Known exceptions: texts that lack some of the placeholders that the app fills. Each is listed
 * with the placeholders that it has.
 */
const fewerPlaceholders: Record<string, Texts> = {
  en: { THERE_ARE_CHANGES_STILL_WANT_IT: '' },
  sv: { BSP_ACCEPT_OTHER_LANGUAGES: '' },
  'sv-default': { BSP_ACCEPT_OTHER_LANGUAGES: '' },
  nor: { BSP_ACCEPT_OTHER_LANGUAGES: '' },
  ger: { DISABLED_DUETO_LATE_CANCEL: 'time' },
  da: {
    QUERY_RELATED_LANGUAGE: '',
    BOOKING_EXIST_MESSAGE: '',
    CALL_US: '',
    BSP_ACCEPT_OTHER_NON_SPECIFIED_INTERPRETER: '',
    BSP_ACCEPT_OTHER_LANGUAGES: '',
  },
};

const settings = [
  'APP_NAME',
  'SUPPORT_PHONE',
  'EMPLOYED_INTERPRETER_PHONE',
  'SUPPORT_EMAIL',
  'SUPPORT_EMAIL_USER',
  'SUPPORT_EMAIL_DOMAIN',
  'INTERPRETER_SUPPORT_EMAIL',
  'INTERPRETER_SUPPORT_EMAIL_USER',
  'INTERPRETER_SUPPORT_EMAIL_DOMAIN',
];

const placeholdersIn = (text: string) =>
  [...text.matchAll(/\{\{(.*?)\}\}/g)].map(([, placeholder]) => placeholder);
const runtimePlaceholdersIn = (text: string) =>
  placeholdersIn(text).filter((placeholder) => !settings.includes(placeholder));

test('contains every text in each translation table, except for the known exceptions', () => {
  const keys = new Set(names.flatMap((name) => Object.keys(tables[name])));
  const holders = [...keys].map(
    (key) => [key, names.filter((name) => key in tables[name])] as const,
  );
  const partly = holders.filter(([, { length }]) => length < names.length);
  expect(Object.fromEntries(partly.map(([key, some]) => [key, some.join(' ')]))).toEqual(onlyIn);
});

describe.each(names)('the table %s', (name) => {
  const table = tables[name];
  const entries = Object.entries(table);

  test('lists the texts of each language in the same order as the English ones', () => {
    expect(Object.keys(table).filter((key) => key in en)).toEqual(
      Object.keys(en).filter((key) => key in table),
    );
  });

  test('translates each text with exactly the placeholders that the app fills', () => {
    const wrong = entries.filter(([key, text]) => {
      const open = new Set(runtimePlaceholdersIn(text));
      const filled = fewerPlaceholders[name]?.[key] ?? placeholders[key] ?? '';
      return [...open].sort().join(' ') !== filled.split(' ').sort().join(' ');
    });
    expect(wrong).toEqual([]);
  });

  test('defines no text with an unclosed placeholder, or an optional setting outside of `[[…]]`', () => {
    const rest = (text: string) =>
      text.replace(/\[\[[^[\]]*\{\{[^[\]]*\]\]/g, '').replace(/\{\{\w+\}\}/g, '');
    // A setting that can be missing must be in an optional part: `[[…]]`.
    const hasUnsafeSetting = (text: string) =>
      placeholdersIn(text.replace(/\[\[.*?\]\]/gs, '')).some(
        (placeholder) => placeholder !== 'APP_NAME' && settings.includes(placeholder),
      );
    expect(
      entries.filter(([, text]) => /[{}]|\[\[|\]\]/.test(rest(text)) || hasUnsafeSetting(text)),
    ).toEqual([]);
  });

  test('translates every text, except for the known exceptions', () => {
    const isForeign = ([key, text]: [string, string]) =>
      !name.startsWith('en') &&
      text.includes(' ') &&
      ([tables.en[key], tables['en-default'][key]].includes(text) ||
        /\b(the|you|your|please|has been|click here)\b/i.test(text));
    expect(entries.filter(([, text]) => !text.trim()).map(([key]) => key)).toEqual(
      name === 'da' ? ['QUERY_RELATED_LANGUAGE'] : [],
    );
    expect(
      entries.filter((entry) => isForeign(entry) && !isListed(leftInEnglish[entry[0]], name)),
    ).toEqual([]);
  });
});

/**
 * Texts that mustn't change by accident: they contain prices, limits or keys to press, or the
 * server and other texts repeat them.
 */
test.each([
  ['en', 'BOOKING_CANCELLED', 'Booking cancelled'],
  ['en', 'EMERGENCY_BOOKING', 'Emergency Booking'],
  ['en', 'EMERGENCY_booking', 'Emergency booking'],
  ['en', 'MAX_TRAVEL_TIME', '"Maximum travel time covered by the customer'],
  ['en', 'VT_STAMP', '{{APP_NAME}} stamp'],
  ['en', 'PLS_ENTER_THE_RANGE', 'Select a duration between 0.1 and {{maxHours}} hours'],
  ['en', 'HAVE_YOU_MADE_5_ATTEMPTS_CALLS', 'Have you attempted to call the customer three times?'],
  ['en', 'BEFORE_CANCELLING_YOUR_BOOKING_DESCRIPTION2', 'This service is priced at 139 kr.'],
  ['en', 'CALL_US', expect.stringContaining("call us at {{phone}} and press '2'")],
  ['en-default', 'VT_UPDATES', 'ZEB updates'],
  ['en-default', 'CALL_US', expect.stringContaining('call us on: {{phone}} and press ’2’')],
  ['en-default', 'AVAILABLE_NOTES', expect.stringContaining('500-2500 SEK')],
  ['sv', 'AMOUNT', 'Summa\u00a0(kr)'],
  ['sv', 'OTHER', 'Övrig'],
  ['sv', 'CALL_US', expect.stringMatching(/^ För akuta frågor .* tryck '2'/)],
  ['sv', 'EMERGENCY_TRANSLATION', 'Emergency Translation'],
  ['sv', 'LATE', 'Tolken var försenad, ange minuter i fritext-rutan'],
  ['sv', 'CUSTOMER_DID_NOT_NEED_TRANSLATOR', 'Kund hade ej behov utav tolk'],
  ['sv-default', 'CALL_US', expect.stringMatching(/^ För akuta frågor .* tryck '1'/)],
  ['sv-default', 'MY_BOOKING_CUSTOMER', 'Beställnings-\növersikt'],
  ['sv-default', 'SUCCESS_REGISTRATION', 'Success on registration. Welcome to Vantorel'],
  ['da', 'CALL_US', 'Ved akutte spørgsmål og tolkninger indenfor 24 timer'],
  ['da', 'INVALID_SESSION_TIME', 'Ugyldig tolketid. Venligst angiv formatet TT:MM'],
  ['da', 'GOOD_SWEDISH', 'Meget godt dansk'],
  ['nor', 'SYNC_CALENDER_WARNING', nor.SYNC_CALENDER],
  ['nor', 'CERTIFIED', 'Statsautorisasjon'],
  ['nor', 'SPECIFIC_BOOKING_MESSAGE', expect.stringContaining('\u200b\u200bgjennom chatten')],
  ['ger', 'AMOUNT', 'Insgesamt (€)'],
  ['ger', 'CALL_US', expect.stringContaining('unter {{phone}} an und drücken die 1.')],
  ['ger', 'CONTACT_US_AT', 'Zur Überprüfung kontaktieren Sie {{APP_NAME}} {{number}}'],
  ['ger', 'AVAILABLE_NOTES', expect.stringContaining('50€ bis 250€ (500 bis 2500 SEK)')],
])('has the expected text in the table "%s" for %s', (name, key, text) => {
  expect(tables[name][key]).toEqual(text);
});

test('has all shared texts in every language, and only in the shared table', () => {
  for (const words of Object.values(sharedTexts))
    expect(Object.keys(words)).toEqual(Object.keys(sharedTexts.en));
  expect(
    Object.keys(sharedTexts.en).filter((key) => names.some((name) => key in tables[name])),
  ).toEqual([]);
});
