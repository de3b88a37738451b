import { Config } from '@/core/config';
import { state } from '@/store/user/face';
import { profileMenuFor } from './profileMenu';

const edition = { ...Config };
afterEach(() => void Object.assign(Config, edition));

const interpreter = {
  ...state,
  isTranslator: true,
  userDetails: { translator_data: { schedule_enabled: true } } as any,
};

test.each([
  ['QMAPP', 'true', interpreter, ['projecttype', 'unavailabletime', 'availabletime']],
  ['QMAPP', 'false', { ...interpreter, userEmploymentStatus: true }, ['unavailabletime']],
  ['QMAPP', 'false', { ...interpreter, userDetails: null }, ['unavailabletime']],
  ['ZEBAPP', 'true', interpreter, ['projecttype', 'unavailabletime']],
  ['QMAPP', 'true', { ...state, isCustomer: true }, []],
])(
  'the profile of %s, with declined customers %s',
  (ENV, DISALLOW_CUSTOMER_TYPES, user, opened) => {
    Object.assign(Config, { ENV, DISALLOW_CUSTOMER_TYPES });
    expect(profileMenuFor(user).map(({ opens }) => opens)).toEqual(opened);
  },
);
