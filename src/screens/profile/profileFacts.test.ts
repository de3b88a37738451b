/*
 * Compares the profile rows of a customer and an interpreter with the text expected for each
 * brand, joining labels and values into one string so that content and order are checked together.
 * The text lookup returns its key, so labels read the same in any language.
 */
import { Config } from '@/core/config';
import type { User } from '@/store/user/records';
import { state } from '@/store/user/slice';
import { profileFacts } from './profileFacts';

jest.mock('@/i18n', () => ({
  ...jest.requireActual('@/i18n'),
  get: (key: string) => key,
}));

// `Config` is one shared object, so a brand set by one case would otherwise reach the next.
afterEach(() => void (Config.ENV = 'QMAPP'));

/**
 * Covers the edge cases: the empty `dob` gives NONE, the empty `username` keeps its row, and the
 * null and the repeated Dari disappear.
 */
const userDetails = {
  id: 1,
  type: 3,
  name: 'Kim',
  email: 'kim@x.example',
  dob: '',
  username: '',
  mobile: '070-1',
  customer_data: { address: 'Here 1', address_2: 'There 2' },
  translator_data: { id: 31, address: 'Home 3', address2: '' },
  languages: [{ name: 'Dari' }, null, { name: 'Farsi' }, { name: 'Dari' }],
} as unknown as User;

test.each([
  [
    'customer',
    'QMAPP',
    { isCustomer: true },
    'CUSTOMER_ID 1, NAME Kim, USERNAME , ORG_NUMBER NONE, EMAIL kim@x.example, PHONE NONE, MOBILE 070-1, ADDRESS Here 1, ADDRESS 2 There 2',
  ],
  [
    'interpreter',
    'QMAPP',
    { isTranslator: true },
    'INTERPRETER_ID 1, NAME Kim, USERNAME , PERSON_NUMBER NONE, EMAIL kim@x.example, PHONE NONE, MOBILE 070-1, ADDRESS Home 3, LANGUAGE Dari, Farsi',
  ],
  [
    'interpreter',
    'ZEBAPP',
    { isTranslator: true },
    'NAME Kim, INTERPRETER_ID 1, ORG_NUMBER NONE, LANGUAGE Dari, Farsi, EMAIL kim@x.example, USERNAME , MOBILE 070-1, ADDRESS Home 3',
  ],
])(
  'shows the %s their profile data in the order of the brand %s',
  (_role, brand, role, expected) => {
    Config.ENV = brand;
    const facts = profileFacts({ ...state, ...role, userDetails });
    expect(facts.map(({ label, value }) => `${label} ${value}`).join(', ')).toBe(expected);
  },
);
