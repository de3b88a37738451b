import { NavigationContext } from '@react-navigation/native';
import { act, fireEvent, screen } from '@testing-library/react-native';
import {
  BackHandler,
  DeviceEventEmitter,
  Dimensions,
  StyleSheet,
  type ScaledSize,
} from 'react-native';
import type { ActionType } from '@/core/actionTypes';
import { store } from '@/store';
import { Text } from '../basics/Text';
import { render, dispatchedTypes } from '../testing/render';
import { mockNavigator } from '../testing/mockNavigator';
import { DashboardContainer } from './SceneFrame';

const dispatch = (type: ActionType, payload: unknown) =>
  act(() => store.dispatch({ type, payload }));
const announcement = { id: 5, title: 'Phones are down', critical_message: 'Use the app' };

beforeAll(() => dispatch('USER_SET_PREFERRED_LANGUAGE', 'en'));
beforeEach(() => jest.useFakeTimers());
afterEach(async () => {
  jest.restoreAllMocks();
  jest.useRealTimers();
  await dispatch('BLOG_RESET', undefined);
});

test('shows an urgent announcement above every screen that allows it, until it is closed', async () => {
  const { calls, callParams } = mockNavigator('dashboard');
  await dispatch('BLOG_SET_URGENT_INFO', announcement);
  await render(
    <>
      <DashboardContainer />
      <DashboardContainer />
      <DashboardContainer hideUrgentInfoBox />
    </>,
  );
  expect(screen.getAllByText('Phones are down')).toHaveLength(2);
  await fireEvent.press(screen.getAllByText('Phones are down')[0]);
  expect([calls, callParams]).toEqual([['open announcementFullView'], [{ blog: announcement }]]);

  await fireEvent.press(screen.getAllByText('Close message')[0]);
  expect(screen.queryByText('Phones are down')).toBeNull();
});

test('ignores presses for a moment only on a screen whose content an urgent announcement moves', async () => {
  mockNavigator('dashboard');
  await render(
    <>
      <DashboardContainer />
      <DashboardContainer hideUrgentInfoBox />
    </>,
  );
  const ignorePresses = () =>
    screen
      .root!.parent!.queryAll(({ props }) => props.role === 'main')
      .map(({ props }) => props.onStartShouldSetResponderCapture());
  await act(() => jest.advanceTimersByTime(400));
  expect(ignorePresses()).toEqual([false, false]);
  await dispatch('BLOG_SET_URGENT_INFO', announcement);
  expect(ignorePresses()).toEqual([true, false]);
  await act(() => jest.advanceTimersByTime(400));
  expect(ignorePresses()).toEqual([false, false]);
});

test('requests the urgent announcement unless it is already loaded or hidden', async () => {
  mockNavigator('dashboard');
  const dispatched = jest.spyOn(store, 'dispatch');
  const requestsOf = async (element: React.ReactElement) => {
    dispatched.mockClear();
    const { unmount } = await render(element);
    await act(() => jest.advanceTimersByTime(1000));
    await unmount();
    return dispatchedTypes(dispatched);
  };
  const [texts, news] = ['GET_VERBIAGES', 'BLOG_GET_URGENT_INFO'];
  expect(await requestsOf(<DashboardContainer />)).toEqual([texts, news]);
  expect(await requestsOf(<DashboardContainer hideUrgentInfoBox />)).toEqual([texts]);
  await dispatch('BLOG_SET_URGENT_INFO', announcement);
  expect(await requestsOf(<DashboardContainer />)).toEqual([texts]);
  await dispatch('BLOG_SET_IS_URGENT_INFO_CLOSED', true);
  expect(await requestsOf(<DashboardContainer />)).toEqual([texts, news]);
});

test('shows a bar that leads back to an open support chat', async () => {
  const { calls } = mockNavigator('dashboard');
  await dispatch('USER_SET_CHAT_SESSION_STATUS', 'true');
  await render(<DashboardContainer />);
  await fireEvent.press(screen.getByRole('button', { name: /open chat session/ }));
  expect(calls).toEqual(['open livechat']);
  await screen.rerender(<DashboardContainer hideChatBar />);
  expect(screen.queryByText(/open chat session/)).toBeNull();
  await dispatch('USER_SET_CHAT_SESSION_STATUS', 'false');
});

test('translates the title in the header, and opens the menu with the left button', async () => {
  const { calls } = mockNavigator('thread');
  const opened = jest.fn();
  await render(
    <>
      <DashboardContainer title="NOTIFICATIONS" showHeaderBar onMenu onPressedDrawer={opened} />
      <DashboardContainer
        title="NOTIFICATIONS"
        showHeaderBar
        isTitleTranslationCode={false}
        renderRightBarButtonItem={() => <Text>Save</Text>}
      />
      <DashboardContainer title="DASHBOARD">
        <Text>no header</Text>
      </DashboardContainer>
    </>,
  );
  expect(screen.getAllByRole('heading').map(({ props }) => props.children)).toEqual([
    'Notifications',
    'NOTIFICATIONS',
  ]);
  screen.getByText('Save');
  await fireEvent.press(screen.getByRole('button', { name: 'Menu' }));
  expect([calls, opened.mock.calls.length]).toEqual([['openDrawer'], 1]);
});

test('refreshes the visible scene when the device is rotated', async () => {
  const { calls, callParams } = mockNavigator('dashboard');
  const upright = Dimensions.get('window');
  const turn = (window: ScaledSize) => act(() => Dimensions.set({ window }));
  await render(<DashboardContainer />);
  await turn({ ...upright, height: upright.height - 200 });
  expect(calls).toEqual([]);
  await turn({ ...upright, width: upright.height, height: upright.width });
  expect([calls, callParams]).toEqual([['refresh'], [{ hideNavBar: true }]]);
  await turn(upright);
});

test('ignores the back key while a form is being sent', async () => {
  const back = jest.fn();
  mockNavigator('thread');
  const addBackListener = jest.spyOn(BackHandler, 'addEventListener');
  const pressBackKey = () =>
    act(() => void (addBackListener.mock.calls.at(-1)![1] as () => boolean)());
  await render(<DashboardContainer isSending onPressedBack={back} />);
  await pressBackKey();
  expect(back).not.toHaveBeenCalled();
  await screen.rerender(<DashboardContainer onPressedBack={back} />);
  await pressBackKey();
  expect(back).toHaveBeenCalled();
});

test("handles Android's back key only in the scene in front, and keeps the app open", async () => {
  const back = { front: jest.fn(), behind: jest.fn() };
  mockNavigator('thread');
  const addBackListener = jest.spyOn(BackHandler, 'addEventListener');
  const scene = (isFocused: boolean) =>
    ({ isFocused: () => isFocused, addListener: () => {} }) as any;
  await render(
    <>
      <NavigationContext value={scene(true)}>
        <DashboardContainer onPressedBack={back.front} />
      </NavigationContext>
      <NavigationContext value={scene(false)}>
        <DashboardContainer onPressedBack={back.behind} />
      </NavigationContext>
    </>,
  );
  const results = addBackListener.mock.calls.map(([, handler]) => (handler as () => boolean)());
  expect(results.sort()).toEqual([false, true]);
  expect([back.front.mock.calls.length, back.behind.mock.calls.length]).toEqual([1, 0]);
});

test('hides the current screen behind an immediate phone booking until Back is pressed', async () => {
  const { calls } = mockNavigator('thread');
  const addBackListener = jest.spyOn(BackHandler, 'addEventListener');
  await dispatch('LANGUAGE_LINE_SET_OPEN', true);
  await render(
    <DashboardContainer>
      <Text>the screen</Text>
    </DashboardContainer>,
  );
  screen.getByText('the screen');
  await act(() => store.dispatch({ type: 'USER_SET_USER_DETAILS', userDetails: { id: 101 } }));
  expect(screen.queryByText('the screen')).toBeNull();

  const pressBackKey = addBackListener.mock.calls.at(-1)![1] as () => boolean;
  await act(() => void pressBackKey());
  screen.getByText('the screen');
  expect(calls).toEqual([]);
  await dispatch('LANGUAGE_LINE_RESET_STATES', undefined);
});

test('moves the content above the keyboard on phones', async () => {
  mockNavigator('dashboard');
  await render(
    <DashboardContainer>
      <Text>last field</Text>
    </DashboardContainer>,
  );
  const contentArea = () => screen.getByText('last field').parent!.parent!;
  const layout = { x: 0, y: 90, width: 390, height: 680 };
  await fireEvent(contentArea(), 'layout', { persist() {}, nativeEvent: { layout } });
  const keyboard = { screenX: 0, screenY: 500, width: 390, height: 344 };
  await act(async () => DeviceEventEmitter.emit('keyboardWillShow', { endCoordinates: keyboard }));
  expect(StyleSheet.flatten(contentArea().props.style).paddingBottom).toBe(90 + 680 - 500);
});
