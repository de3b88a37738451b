import { Config } from '@/core/config';
import { mockDevice } from '@/platform/testing/mockDevice';
import { auth } from '.';
import { session } from './testing/authSession';

const { onInit } = auth.actions;

test.each([
  [['whenInUse', 'always'], 'true', 201, 'always'],
  [['whenInUse'], 'true', 201, 'whenInUse'],
  [[], 'true', 101, 'always'],
  [[], 'false', 201, 'always'],
] as const)(
  'stores the location permissions %j (CHECKIN=%s, user %i, allowed: %s)',
  async (expected, checkin, id, permission) => {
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
  },
);
