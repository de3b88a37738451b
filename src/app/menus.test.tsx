/*
 * Opens the menu entries through the router and compares the scenes they reach with a list for
 * each brand and kind of user. Each row loads the settings of a brand into `Config`, renders
 * `AppScenes` and goes to the root. It then opens the entries of the main menu and, except for
 * guests, those of the profile menu. The users are plain objects based on the `state` of the user
 * slice and go straight into the menu functions, not into the store.
 */
import { act, render } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { Config } from '@/core/config';
import { Router } from '@/core/router';
import { menuFor } from '@/screens/menu/drawerMenu';
import { profileMenuFor } from '@/screens/profile/profileMenu';
import { store } from '@/store';
import { state, type UserState } from '@/store/user/slice';
import { readEdition } from '../../editions/settings';
import { AppScenes } from './router/AppScenes';

// Replace the screens by empty components: only the scenes that the menus open are tested here.
jest.mock(
  './otherScreens',
  () => new Proxy({ __esModule: true }, { has: () => true, get: () => () => null }),
);

/**
 * A copy, because `useEdition` empties the `Config` object itself.
 */
const usual = { ...Config };
/**
 * Changes `Config` in place, since the modules that import it share this one object. The old
 * settings are deleted first: a name that the next brand doesn't define would otherwise keep the
 * value of the previous one.
 */
const useEdition = (settings: typeof Config) => {
  for (const name of Object.keys(Config)) delete Config[name as keyof typeof Config];
  Object.assign(Config, settings);
};
// Each row changes the settings and switches to fake timers, so both are restored even if the test
// fails.
afterEach(() => {
  useEdition(usual);
  jest.useRealTimers();
});

const others = [{ id: 2 }] as UserState['users'];
const user = (data: object) => ({ id: 1, name: 'Kim', email: 'kim@example.com', type: 0, ...data });

const guest = state;
const customer = { ...state, isCustomer: true, userDetails: user({ customer_data: {} }) };
const tenants = [1, 2].map((id) => ({ ...state.tenant, id }));
const ofTenants = { ...customer, tenants, users: others };
const interpreter = { ...state, isTranslator: true, userDetails: user({ translator_data: {} }) };
const busy = {
  ...interpreter,
  users: others,
  userDetails: user({
    translator_data: { schedule_enabled: true },
    languages: [{ name: 'Dari', level: { code: 'non-certified' } }],
    training_records: [{ id: 1 }],
  }),
};
/**
 * Replaces `userDetails` as a whole, so the languages and training records of `busy` are gone,
 * while its `users` remain. Compared with `BUSY`, the expected profile menu lacks
 * `kalmeoApplication`, `earnings`, `_availabletime` and `myCourses`.
 */
const employed = {
  ...busy,
  userEmploymentStatus: true,
  userDetails: user({ translator_data: { is_employee: true, schedule_enabled: true } }),
};

// The keys of the scenes that the menus open. `_x` is a tab with only the screen x, `subX` is the
// first screen of the stack x.
const CUSTOMERS = `subEmergencyBooking subCustomerBooking subConveyingService`;
/**
 * The keys are in the order of the menu. Line breaks within these lists don't matter, because the
 * test splits them at any white space.
 */
const LISTED_CUSTOMER = `${CUSTOMERS} subTextTranslations subCustomerMyBooking subHistoricBooking
  dashboard subProfile _surveys _appinfo _contactForm _blogs subInbox`;
const LISTED_INTERPRETER = `subTranslatorMyBooking subPotentialbooking subHistoricBooking dashboard
  subCalendar _tabdictionary subProfile _profileBadge _blogs _surveys _appinfo subInbox _contactForm`;
const GUEST = 'login forgotpassword _appinfo accessibility';

const ownCustomer = 'feedbacks _profileSettings _profileTranslatorBlock _changePassword';
const ownInterpreter = `statistics feedbacks _profileSettings _notificationSoundsSetting projecttype
  _bookingPreferences subUnavailabletime`;
const papers = 'profileFileUpload _previousCheckins';
const BUSY = `kalmeoApplication earnings ${ownInterpreter} _availabletime ${papers} myCourses`;

// A row consists of the brand, a description for the test title, the user, the scenes of the main
// menu and those of the profile menu. Guests have `undefined` as the last value, as their profile
// menu isn't opened.
test.each([
  ['QMAPP', 'a customer', customer, LISTED_CUSTOMER, ownCustomer],
  [
    'QMAPP',
    'a customer with several tenants',
    ofTenants,
    `${LISTED_CUSTOMER} tenants`,
    ownCustomer,
  ],
  ['QMAPP', 'an interpreter', busy, LISTED_INTERPRETER, BUSY],
  [
    'QMAPP',
    'an interpreter with several tenants',
    { ...busy, tenants },
    `${LISTED_INTERPRETER} tenants`,
    BUSY,
  ],
  ['QMAPP', 'an employed interpreter', employed, LISTED_INTERPRETER, `${ownInterpreter} ${papers}`],
  ['QMAPP', 'a guest', guest, GUEST, undefined],
  ['OLVENAPP', 'a customer', customer, LISTED_CUSTOMER, ownCustomer],
  ['OLVENAPP', 'an interpreter', busy, LISTED_INTERPRETER, BUSY],
  ['OLVENAPP', 'a guest', guest, GUEST, undefined],
  ['PELMARAPP', 'a customer', customer, LISTED_CUSTOMER, ownCustomer],
  ['PELMARAPP', 'an interpreter', busy, LISTED_INTERPRETER, BUSY],
  ['PELMARAPP', 'a guest', guest, GUEST, undefined],
  [
    'ZEBAPP',
    'a customer',
    customer,
    `${CUSTOMERS} subCustomerMyBooking subHistoricBooking dashboard _blogs subProfile _surveys _appinfo
      _contactForm`,
    '_profileSettings _profileTranslatorBlock _changePassword accessibility',
  ],
  [
    'ZEBAPP',
    'an employed interpreter',
    employed,
    `subTranslatorMyBooking subPotentialbooking subHistoricBooking dashboard subPlannedBookings _blogs
      subCalendar _appinfo subProfile _surveys _contactForm`,
    `statistics _profileSettings _changePassword projecttype subUnavailabletime ${papers}
      accessibility`,
  ],
  ['ZEBAPP', 'a guest', guest, GUEST, undefined],
])(
  'opens the scene of every menu entry in the brand %s for %s',
  async (edition, _, whose, menu, profile = '') => {
    useEdition(readEdition(edition, {}));
    jest.useFakeTimers();
    await render(
      <Provider store={store}>
        <AppScenes />
      </Provider>,
    );
    await act(async () => Router.reset('root'));
    // Opens the entries one after the other and notes the current scene after each, before the
    // next entry changes it. Entries without `opens` lead to no scene and are left out, so the
    // result can be shorter than the menu.
    const leadTo = async (entries: { opens?: Parameters<typeof Router.open>[0] }[]) => {
      const reached: (string | undefined)[] = [];
      for (const { opens } of entries) {
        if (!opens) continue;
        await act(async () => Router.open(opens));
        reached.push(Router.currentScene());
      }
      return reached;
    };
    // Compares order and number too, so an added, missing or moved entry fails. If an entry didn't
    // change the scene, the key of the one before would appear twice.
    expect(await leadTo(menuFor(whose))).toEqual(menu.split(/\s+/));
    // Compares by identity, so guest rows must pass the constant `guest` itself and not a copy.
    if (whose !== guest) expect(await leadTo(profileMenuFor(whose))).toEqual(profile.split(/\s+/));
  },
);
