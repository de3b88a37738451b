import { Config } from '@/core/config';
import { state } from '@/store/user/slice';
import { inRowsOfThree, menuFor, type DrawerMenuItem } from './drawerMenu';

const initialConfig = { SHOW_PLANNED_JOBS: undefined, ...Config };
afterEach(() => void Object.assign(Config, initialConfig));

const customer = { ...state, isCustomer: true };
const interpreter = { ...state, isTranslator: true };
const employed = {
  ...interpreter,
  userDetails: { translator_data: { is_employee: true } } as any,
};

const menuIn = (ENV: string, user: Parameters<typeof menuFor>[0]) => {
  Config.ENV = ENV;
  return menuFor(user);
};
const keysOf = (menu: DrawerMenuItem[]) => menu.map(({ key }) => key);

// Only compares the items that open no scene: `src/app/menus.test.tsx` tests the others.
test.each([
  [
    'offers interpreters support and logging out in the menu',
    'QMAPP',
    interpreter,
    'TECHNICAL_SUPPORT LOGOUT',
  ],
  ['hides support in the menu of the brand OLVENAPP', 'OLVENAPP', interpreter, 'LOGOUT'],
  ['lets customers of the brand ZEBAPP report an issue', 'ZEBAPP', customer, 'REPORT_ISSUE LOGOUT'],
  [
    'shows only "Log out" in the menu of a signed-in user without a role',
    'PELMARAPP',
    { ...state, isSignedIn: true },
    'LOGOUT',
  ],
  ['hides support and logging out from guests', 'PELMARAPP', state, ''],
])('%s', (_title, ENV, user, expected) => {
  expect(keysOf(menuIn(ENV, user).filter(({ opens }) => !opens)).join(' ')).toBe(expected);
});

test("hides menu items that don't apply to the user or the brand", () => {
  expect(keysOf(menuIn('ZEBAPP', employed))).toContain('PLANNED_BOOKINGS');
  expect(keysOf(menuIn('ZEBAPP', interpreter))).not.toContain('PLANNED_BOOKINGS');
  Object.assign(Config, { SHOW_PLANNED_JOBS: 'false', DICTIONARY: undefined });
  expect(keysOf(menuIn('ZEBAPP', employed))).not.toContain('PLANNED_BOOKINGS');
  expect(keysOf(menuIn('QMAPP', interpreter))).not.toContain('DICTIONARY');
});

test('splits thirteen menu items into four rows of three and a row of one', () => {
  expect(inRowsOfThree([...Array(13).keys()]).map((line) => line.length)).toEqual([3, 3, 3, 3, 1]);
});
