import { Router } from '@/core/router';
import { AccountStore } from '@/core/storage';
import { mockDevice } from '@/platform/testing/mockDevice';
import { store } from '@/store';
import { mockNavigator } from '../testing/mockNavigator';
import { goBack } from './goBack';

const onPressedBack = jest.fn();
const mainScene = { mainScene: true };

beforeEach(async () => {
  onPressedBack.mockClear();
  mockDevice.storage.clear();
  await AccountStore.setUserDetails({ id: 1, type: '2', name: 'Anna' });
});

// The keys of tabs that consist of one screen begin with an underscore.
test.each([
  ['addAvailabletime', 'open availabletime', {}],
  ['_addAvailabletime', 'open availabletime', { onPressedBack }],
  ['subProfile', 'no change', mainScene],
  ['subInbox', 'no change', { onPressedBack }],
  ['availabletime', 'open profile', {}],
  ['_bookingPreferences', 'open profile', mainScene],
  ['subCalendar', 'open todaysDashboard', mainScene],
  ['thread', 'pop', {}],
  ['dashboard', 'no change', {}],
])('handles Back in the scene %s: %s', async (scene, expected, frame) => {
  const { calls } = mockNavigator(scene);
  await goBack(frame);
  expect(calls.join(', ') || 'no change').toBe(expected);
  expect(onPressedBack).not.toHaveBeenCalled();
});

test('returns to the profile on the first Back, and calls `onPressedBack` on the second', async () => {
  const { calls } = mockNavigator('statistics');
  store.dispatch({ type: 'ROUTE_CHANGE', current: 'profile' });
  await goBack({ onPressedBack, ...mainScene });
  expect([calls, onPressedBack.mock.calls.length]).toEqual([['open profile'], 0]);
  await goBack({ onPressedBack, ...mainScene });
  expect([calls, onPressedBack.mock.calls.length]).toEqual([['open profile'], 1]);
});

test("doesn't return to the profile after a sign-out", async () => {
  const { calls } = mockNavigator('customerRegistration');
  store.dispatch({ type: 'ROUTE_CHANGE', current: 'profile' });
  store.dispatch({ type: 'USER_LOGOUT' });
  await goBack({ onPressedBack });
  expect([calls, onPressedBack.mock.calls.length]).toEqual([[], 1]);
});

test.each([
  ['no user is signed in', () => AccountStore.logout(1)],
  [
    "the accounts can't be read",
    () =>
      void jest.spyOn(mockDevice.storage, 'get').mockImplementationOnce(() => {
        throw new Error('The disk is broken');
      }),
  ],
])('closes a main scene instead of opening the dashboard if %s', async (_, prepare) => {
  await prepare();
  const { calls } = mockNavigator('subCalendar');
  await goBack(mainScene);
  expect(calls).toEqual(['pop']);
});

test('closes an overlay on the first Back, and returns to the profile on the second', async () => {
  const over = mockNavigator('announcementFullView');
  jest.spyOn(Router, 'uncoveredScene').mockReturnValueOnce('changePassword');
  store.dispatch({ type: 'ROUTE_CHANGE', current: 'profile' });
  await goBack({});
  const under = mockNavigator('changePassword');
  await goBack({});
  expect([over.calls, under.calls]).toEqual([['pop'], ['open profile']]);
});

test('leaves only one scene on a double tap on Back', async () => {
  const scene = mockNavigator('thread');
  const second = goBack({});
  const next = mockNavigator('inbox');
  await second;
  expect([scene.calls, next.calls]).toEqual([[], []]);
});
