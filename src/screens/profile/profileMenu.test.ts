/*
 * Checks which menu entries a user gets, by their keys. The helpers build an interpreter from the
 * initial user state, and each case changes only the detail that decides whether one entry is
 * shown. Cases leave the brand at its default, and the last test turns off the optional features.
 */
import { Config } from '@/core/config';
import { state } from '@/store/user/slice';
import { profileMenuFor } from './profileMenu';

/**
 * A copy of the top-level values. Assigning it back after each test restores the switches that the
 * last test sets to undefined.
 */
const initialConfig = { ...Config };
afterEach(() => void Object.assign(Config, initialConfig));

const person = (details: object) => ({
  id: 1,
  type: 3,
  name: 'Kim',
  email: 'kim@x.example',
  ...details,
});
/**
 * `details` replaces whole fields of the user: `{ translator_data: {} }` removes the default
 * schedule instead of merging with it. `more` comes last, so it overrides the state around the
 * user.
 */
const interpreter = (details: object = {}, more: Partial<typeof state> = {}) => ({
  ...state,
  isTranslator: true,
  userDetails: person({ translator_data: { schedule_enabled: true }, ...details }),
  ...more,
});
/**
 * Without codes this gives an empty list of languages, which differs from `interpreter()`, where
 * the list is missing. The two have opposite results for OTHER_WORK.
 */
const withLevels = (...codes: string[]) =>
  interpreter({ languages: codes.map((code) => ({ name: code, level: { code } })) });

/**
 * Has id 2, so it counts as another account beside the current user, whose id is 1.
 */
const other = { ...person({ id: 2 }), isActive: false, isLogout: false };
const keysFor = (user: Parameters<typeof profileMenuFor>[0]) =>
  profileMenuFor(user).map(({ key }) => key);

test.each([
  ['shows', 'OTHER_WORK', 'an uncertified interpreter', withLevels('non-certified', 'general')],
  ['shows', 'OTHER_WORK', 'an interpreter without languages', withLevels()],
  [
    'shows',
    'OTHER_WORK',
    'an interpreter with a damaged language',
    interpreter({ languages: [null] }),
  ],
  ['hides', 'OTHER_WORK', 'a certified interpreter', withLevels('non-certified', 'certified_law')],
  ['hides', 'OTHER_WORK', 'a profile that lacks its languages', interpreter()],
  [
    'hides',
    'CHANGE_USER',
    'the only account on the device',
    interpreter({}, { users: [{ ...other, id: 1 }] }),
  ],
  ['shows', 'CHANGE_USER', 'one of several accounts', interpreter({}, { users: [other] })],
  ['shows', 'EARNINGS', 'a freelancer', interpreter()],
  [
    'hides',
    'EARNINGS',
    'a freelancer without interpreter data',
    interpreter({ translator_data: null }),
  ],
  ['hides', 'EARNINGS', 'an employee', interpreter({}, { userEmploymentStatus: true })],
  [
    'hides',
    'EARNINGS',
    'an employee whose status is being reloaded',
    interpreter({ translator_data: { is_employee: true } }, { userEmploymentStatus: null }),
  ],
  ['shows', 'AVAILABLE_TIME', 'an interpreter with a schedule', interpreter()],
  [
    'hides',
    'AVAILABLE_TIME',
    'an interpreter without a schedule',
    interpreter({ translator_data: {} }),
  ],
  [
    'hides',
    'PASSED_COURSES',
    'an interpreter without courses',
    interpreter({ training_records: [] }),
  ],
  ['hides', 'CHANGE_PASSWORD', 'an interpreter', interpreter()],
] as const)('%s the menu entry %s for %s', (outcome, key, _, user) => {
  // Compares whole keys, so UNAVAILABLE_TIME isn't mistaken for AVAILABLE_TIME.
  expect(keysFor(user).includes(key)).toBe(outcome === 'shows');
});

test('hides the menu entries that the brand has turned off', () => {
  const switches = ['MULTI_USER', 'CHECKIN', 'UPLOAD_DOCUMENTS', 'SHOW_USER_STATISTICS'] as const;
  // FEES_URL is an address rather than a switch, but without it the price list is hidden too.
  for (const name of [...switches, 'FEES_URL', 'DISALLOW_CUSTOMER_TYPES'] as const)
    Config[name] = undefined;
  const user = interpreter({}, { users: [other] });
  // Parts of keys are enough here, as the keys are joined into one text: STAT stands for
  // STATISTICS and PRICE for PRICE_LIST.
  expect(keysFor(user).join(' ')).not.toMatch(/CHANGE_USER|CHECKIN|UPLOAD|STAT|PRICE|DISALLOWED/);
});
