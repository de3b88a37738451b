import { Config } from '@/core/config';
import { mockDevice } from '@/platform/testing/mockDevice';
import { auth } from '.';
import { session } from './testing/authSession';

const { onInit } = auth.actions;

test.each([
  [
    "an interpreter's permanent location permission",
    ['whenInUse', 'always'],
    'true',
    201,
    'always',
  ],
  [
    "an interpreter's location permission for the open app",
    ['whenInUse'],
    'true',
    201,
    'whenInUse',
  ],
  ['no location permission of a customer', [], 'true', 101, 'always'],
  ['no location permission without check-ins', [], 'false', 201, 'always'],
] as const)('stores %s when the app starts', async (_what, expected, checkin, id, permission) => {
  jest.replaceProperty(Config, 'CHECKIN', checkin);
  jest.replaceProperty(mockDevice.location, 'permission', permission);
  await session.storeAccount(id);
  session.store.dispatch(onInit());
  await session.store.waitForAction('BOOKING_GET_LAST_SESSION');
  await new Promise((resolve) => setTimeout(resolve, 20));
  const stored = session.store.dispatched.filter(
    ({ type }) => type === 'APP_SET_LOCATION_PERMISSION',
  );
  expect(stored.map(({ payload }) => payload)).toEqual(expected);
});
