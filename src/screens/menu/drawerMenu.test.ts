import { Config } from '@/core/config';
import { state } from '@/store/user/face';
import { inRowsOfThree, menuFor } from './drawerMenu';

const edition = { SHOW_PLANNED_JOBS: undefined, ...Config };
afterEach(() => void Object.assign(Config, edition));

const customer = { ...state, isCustomer: true };
const interpreter = { ...state, isTranslator: true };
const employed = {
  ...interpreter,
  userDetails: { translator_data: { is_employee: true } } as any,
};
const chooser = { ...customer, tenant: { ...state.tenant, userSelected: true } };

test.each([
  ['QMAPP', customer, 15, []],
  ['QMAPP', chooser, 16, ['TENANTS']],
  ['QMAPP', interpreter, 15, ['TECHNICAL_SUPPORT', 'DICTIONARY']],
  ['OLVENAPP', interpreter, 14, ['DICTIONARY']],
  ['OLVENAPP', customer, 14, []],
  ['ZEBAPP', interpreter, 12, ['REPORT_ISSUE']],
  ['ZEBAPP', employed, 13, ['PLANNED_BOOKINGS']],
  ['ZEBAPP', chooser, 13, ['REPORT_ISSUE']],
  ['PELMARAPP', state, 4, ['TEXT_SETTING', 'LOGIN']],
  ['PELMARAPP', { ...state, isSignedIn: true }, 4, ['TEXT_SETTING', 'LOGOUT']],
])('%s shows each user their own menu', (ENV, user, count, among) => {
  Config.ENV = ENV;
  const keys = menuFor(user).map(({ key }) => key);
  expect(keys).toHaveLength(count);
  expect(keys).toEqual(expect.arrayContaining(among));
});

test('rows that lead nowhere in this build are left out', () => {
  Object.assign(Config, { ENV: 'ZEBAPP', SHOW_PLANNED_JOBS: 'false' });
  expect(menuFor(employed).map(({ key }) => key)).not.toContain('PLANNED_BOOKINGS');
  Object.assign(Config, { ENV: 'QMAPP', DICTIONARY: undefined });
  expect(menuFor(interpreter).map(({ key }) => key)).not.toContain('DICTIONARY');
});

test('thirteen rows make four lines of three and one of one', () => {
  expect(inRowsOfThree([...Array(13).keys()]).map((line) => line.length)).toEqual([3, 3, 3, 3, 1]);
});
