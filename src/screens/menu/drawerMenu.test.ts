import { Config } from '@/core/config';
import { state } from '@/store/user/slice';
import { inRowsOfThree, menuFor, type DrawerMenuItem } from './drawerMenu';

const edition = { SHOW_PLANNED_JOBS: undefined, ...Config };
afterEach(() => void Object.assign(Config, edition));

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

// What an entry opens is tested with the scenes.
test.each([
  ['QMAPP', interpreter, 'TECHNICAL_SUPPORT LOGOUT'],
  ['OLVENAPP', interpreter, 'LOGOUT'],
  ['ZEBAPP', customer, 'REPORT_ISSUE LOGOUT'],
  ['PELMARAPP', { ...state, isSignedIn: true }, 'LOGOUT'],
  ['PELMARAPP', state, ''],
])('in %s there is more than scenes to open', (ENV, user, expected) => {
  expect(keysOf(menuIn(ENV, user).filter(({ opens }) => !opens)).join(' ')).toBe(expected);
});

test('rows that lead nowhere for this user, or in this build, are left out', () => {
  expect(keysOf(menuIn('ZEBAPP', employed))).toContain('PLANNED_BOOKINGS');
  expect(keysOf(menuIn('ZEBAPP', interpreter))).not.toContain('PLANNED_BOOKINGS');
  Object.assign(Config, { SHOW_PLANNED_JOBS: 'false', DICTIONARY: undefined });
  expect(keysOf(menuIn('ZEBAPP', employed))).not.toContain('PLANNED_BOOKINGS');
  expect(keysOf(menuIn('QMAPP', interpreter))).not.toContain('DICTIONARY');
});

test('thirteen rows make four lines of three and one of one', () => {
  expect(inRowsOfThree([...Array(13).keys()]).map((line) => line.length)).toEqual([3, 3, 3, 3, 1]);
});
