import { Config } from '@/core/config';
import { state } from '@/store/user/slice';
import { factsOf, profileMenuFor } from './profileMenu';

const edition = { ...Config };
afterEach(() => void Object.assign(Config, edition));

const person = (details: object) => ({
  id: 1,
  type: 3,
  name: 'Kim',
  email: 'kim@x.se',
  ...details,
});
const interpreter = (details: object = {}, more: Partial<typeof state> = {}) => ({
  ...state,
  isTranslator: true,
  userDetails: person({ translator_data: { schedule_enabled: true }, ...details }),
  ...more,
});
const speaking = (...codes: string[]) =>
  interpreter({ languages: codes.map((code) => ({ name: code, level: { code } })) });

const other = { ...person({ id: 2 }), isActive: false, isLogout: false };
const keysFor = (whose: Parameters<typeof profileMenuFor>[0]) =>
  profileMenuFor(whose).map(({ key }) => key);

test.each([
  ['OTHER_WORK', 'of an uncertified interpreter', speaking('non-certified', 'general'), true],
  ['OTHER_WORK', 'before any language', speaking(), true],
  ['OTHER_WORK', 'beside a damaged language', interpreter({ languages: [null] }), true],
  ['OTHER_WORK', 'of a certified one', speaking('non-certified', 'certified_law'), false],
  ['OTHER_WORK', 'of a profile without relations', interpreter(), false],
  ['CHANGE_USER', 'alone on the device', interpreter({}, { users: [{ ...other, id: 1 }] }), false],
  ['CHANGE_USER', 'with others', interpreter({}, { users: [other] }), true],
  ['EARNINGS', 'of the own master', interpreter(), true],
  ['EARNINGS', 'without its record', interpreter({ translator_data: null }), false],
  ['EARNINGS', 'of the employed', interpreter({}, { userEmploymentStatus: true }), false],
  [
    'EARNINGS',
    'of the employed, while that is being asked again',
    interpreter({ translator_data: { is_employee: true } }, { userEmploymentStatus: null }),
    false,
  ],
  ['AVAILABLE_TIME', 'with a schedule', interpreter(), true],
  ['AVAILABLE_TIME', 'without one', interpreter({ translator_data: {} }), false],
  ['PASSED_COURSES', 'without courses', interpreter({ training_records: [] }), false],
  ['CHANGE_PASSWORD', 'of an interpreter', interpreter(), false],
] as const)('%s %s', (key, _, whose, isShown) => {
  expect(keysFor(whose).includes(key)).toBe(isShown);
});

test('nothing is offered that the build has no switch or no page for', () => {
  const switches = ['MULTI_USER', 'CHECKIN', 'UPLOAD_DOCUMENTS', 'SHOW_USER_STATISTICS'] as const;
  for (const name of [...switches, 'FEES_URL', 'DISALLOW_CUSTOMER_TYPES'] as const)
    Config[name] = undefined;
  const whose = interpreter({}, { users: [other] });
  expect(keysFor(whose).join(' ')).not.toMatch(/CHANGE_USER|CHECKIN|UPLOAD|STAT|PRICE|DISALLOWED/);
});

const details = {
  dob: '',
  username: '',
  mobile: '070-1',
  customer_data: { address: 'Here 1', address_2: 'There 2' },
  translator_data: { address: 'Home 3', address2: '' },
  languages: [{ name: 'Dari' }, null, { name: 'Farsi' }, { name: 'Dari' }],
};

test.each([
  [
    'QMAPP',
    { isCustomer: true },
    'CUSTOMER_ID 1, NAME Kim, USERNAME , ORG_NUMBER NONE, EMAIL kim@x.se, PHONE NONE, MOBILE 070-1, ADDRESS Here 1, ADDRESS 2 There 2',
  ],
  [
    'QMAPP',
    { isTranslator: true },
    'INTERPRETER_ID 1, NAME Kim, USERNAME , PERSON_NUMBER NONE, EMAIL kim@x.se, PHONE NONE, MOBILE 070-1, ADDRESS Home 3, LANGUAGE Dari, Farsi',
  ],
  [
    'ZEBAPP',
    { isTranslator: true },
    'NAME Kim, INTERPRETER_ID 1, ORG_NUMBER NONE, LANGUAGE Dari, Farsi, EMAIL kim@x.se, USERNAME , MOBILE 070-1, ADDRESS Home 3',
  ],
])('%s tells %j: %s', (ENV, role, expected) => {
  Config.ENV = ENV;
  const facts = factsOf({ ...state, ...role, userDetails: person(details) });
  expect(facts.map(({ label, value }) => `${label} ${value}`).join(', ')).toBe(expected);
});

// The words themselves are the tables'.
jest.mock('@/i18n', () => ({
  ...jest.requireActual('@/i18n'),
  get: (key: string) => key,
}));
