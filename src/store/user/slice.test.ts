import { Config } from '@/core/config';
import { user as userModule } from '.';
import { ChatSessionStorage } from './chatSession';
import { session, user } from './testing/userSession';

const { actions } = userModule;

test.each([
  [Config.CUSTOMER_ROLE_ID, true, false],
  [Config.TRANSLATOR_ROLE_ID, false, true],
  ['99', false, true],
])(
  'sets `isCustomer` and `isTranslator` for the role id %s to %s and %s',
  (role, isCustomer, isTranslator) => {
    session.store.dispatch({ type: 'USER_SET_USER_TYPE', userType: Number(role) });
    expect(user()).toMatchObject({ userType: Number(role), isCustomer, isTranslator });
  },
);

test("clears the user's state except `userDetails` after a sign-out", async () => {
  session.store.dispatch(actions.setChatSessionStatus('true'));
  session.store.dispatch({ type: 'USER_SET_TENANT', payload: { id: 2 } });
  session.store.dispatch({ type: 'USER_SET_PAYROLL', payload: { data: {} } });
  session.store.dispatch(actions.logout());
  expect(user()).toMatchObject({
    userDetails: { id: 201 },
    tenant: { id: 1, userSelected: false },
    payrolls: {},
    isTranslator: false,
    isChatSessionOpen: false,
  });
  expect(await ChatSessionStorage.getChatSession()).toBe(false);
});

test('converts lists in the profile into arrays if the server sends them as objects', () => {
  const levels = { 1: 2, 3: null, 4: 3 };
  const slides = [{ id: 1, slider_slide: { 0: null, 2: { title: 'New' } } }];
  const userDetails = {
    id: 201,
    survey: { 0: [], 1: { id: 7 } },
    slider: slides,
    customer_data: { translator_levels_setting: levels },
    languages: null,
    booking_types: '',
  };
  session.store.dispatch({
    type: 'USER_SET_USER_DETAILS',
    userDetails: Object.freeze(userDetails),
  });
  expect(user().userDetails).toEqual({
    id: 201,
    survey: [{ id: 7 }],
    slider: [{ id: 1, slider_slide: [{ title: 'New' }] }],
    customer_data: { translator_levels_setting: [2, 3] },
    languages: null,
    booking_types: [],
  });
});

test('resets the state for another user, but not when the same profile is loaded again', () => {
  const { userDetails } = user();
  session.store.dispatch({ type: 'SET_RATINGS', payload: 4.3 });
  session.store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails: { ...userDetails } });
  expect(user().ratings).toBe(4.3);
  session.store.dispatch({
    type: 'USER_SET_USER_DETAILS',
    userDetails: { ...userDetails, id: 202 },
  });
  expect(user().ratings).toBeNull();
});
