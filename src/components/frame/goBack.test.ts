import { Router } from '@/core/router';
import { AccountStore } from '@/core/storage';
import { phone } from '@/platform/testing/phone';
import { store } from '@/store';
import { watchScenes } from '../testing/watchScenes';
import { goBack } from './SceneFrame';

const own = jest.fn();
const main = { mainScene: true };

beforeEach(async () => {
  own.mockClear();
  phone.storage.clear();
  await AccountStore.setUserDetails({ id: 1, type: '2', name: 'Anna' });
});

test.each([
  ['addAvailabletime', {}, 'open availabletime'],
  ['_addAvailabletime', { onPressedBack: own }, 'open availabletime'],
  ['subProfile', main, undefined],
  ['subInbox', { onPressedBack: own }, undefined],
  ['availabletime', {}, 'open profile'],
  ['_bookingPreferences', main, 'open profile'],
  ['subCalendar', main, 'open todaysDashboard'],
  ['thread', {}, 'pop'],
  ['dashboard', {}, undefined],
])('from %s with %j it does: %s', async (scene, frame, expected) => {
  const { asked } = watchScenes(scene);
  await goBack(frame);
  expect(asked).toEqual(expected ? [expected] : []);
  expect(own).not.toHaveBeenCalled();
});

test('a screen opened from the profile leads there once; then its own action counts', async () => {
  const { asked } = watchScenes('statistics');
  store.dispatch({ type: 'ROUTE_CHANGE', current: 'profile' });
  await goBack({ onPressedBack: own, ...main });
  expect([asked, own.mock.calls.length]).toEqual([['open profile'], 0]);
  await goBack({ onPressedBack: own, ...main });
  expect([asked, own.mock.calls.length]).toEqual([['open profile'], 1]);
});

test('before the login no way back leads to a profile', async () => {
  const { asked } = watchScenes('customerRegistration');
  store.dispatch({ type: 'ROUTE_CHANGE', current: 'profile' });
  store.dispatch({ type: 'USER_LOGOUT' });
  await goBack({ onPressedBack: own });
  expect([asked, own.mock.calls.length]).toEqual([[], 1]);
});

test.each([
  ['nobody is signed in', () => AccountStore.logout(1)],
  [
    'the accounts cannot be read',
    () =>
      void jest.spyOn(phone.storage, 'get').mockImplementationOnce(() => {
        throw new Error('The disk is broken');
      }),
  ],
])('a main scene goes back one scene when %s', async (_, spoil) => {
  await spoil();
  const { asked } = watchScenes('subCalendar');
  await goBack(main);
  expect(asked).toEqual(['pop']);
});

test('what lies over a screen from the profile closes, and that screen still leads there', async () => {
  const over = watchScenes('announcementFullView');
  jest.spyOn(Router, 'uncoveredScene').mockReturnValueOnce('changePassword');
  store.dispatch({ type: 'ROUTE_CHANGE', current: 'profile' });
  await goBack({});
  const under = watchScenes('changePassword');
  await goBack({});
  expect([over.asked, under.asked]).toEqual([['pop'], ['open profile']]);
});

test('pressed twice, it does not leave the next screen as well', async () => {
  const scene = watchScenes('thread');
  const second = goBack({});
  const next = watchScenes('inbox');
  await second;
  expect([scene.asked, next.asked]).toEqual([[], []]);
});
