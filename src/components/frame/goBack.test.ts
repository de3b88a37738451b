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
  ['opens the list of schedules', 'addAvailabletime', ['open availabletime'], {}],
  ['opens the list of schedules', '_addAvailabletime', ['open availabletime'], { onPressedBack }],
  ['stays in the scene', 'subProfile', [], mainScene],
  ['stays in the scene', 'subInbox', [], { onPressedBack }],
  ['opens the profile', 'availabletime', ['open profile'], {}],
  ['opens the profile', '_bookingPreferences', ['open profile'], mainScene],
  ['opens the dashboard', 'subCalendar', ['open todaysDashboard'], mainScene],
  ['closes the scene', 'thread', ['pop'], {}],
  ['stays in the scene', 'dashboard', [], {}],
])('%s when Back is pressed in "%s"', async (_outcome, scene, expected, frame) => {
  const { calls } = mockNavigator(scene);
  await goBack(frame);
  expect(calls).toEqual(expected);
  expect(onPressedBack).not.toHaveBeenCalled();
});

test('returns to the profile at the first Back, and calls `onPressedBack` at the second', async () => {
  const { calls } = mockNavigator('statistics');
  store.dispatch({ type: 'ROUTE_CHANGE', current: 'profile' });
  await goBack({ onPressedBack, ...mainScene });
  expect([calls, onPressedBack.mock.calls.length]).toEqual([['open profile'], 0]);
  await goBack({ onPressedBack, ...mainScene });
  expect([calls, onPressedBack.mock.calls.length]).toEqual([['open profile'], 1]);
});

test("doesn't go back to the profile after a sign-out", async () => {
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

test('goes back only one scene on a double tap on Back', async () => {
  const scene = mockNavigator('thread');
  const second = goBack({});
  const next = mockNavigator('inbox');
  await second;
  expect([scene.calls, next.calls]).toEqual([[], []]);
});
