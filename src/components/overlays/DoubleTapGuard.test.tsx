import { NavigationContext } from '@react-navigation/native';
import { act, fireEvent, render, screen } from '@testing-library/react-native';
import { Alert } from 'react-native';
import { showAlert } from '@/platform/alert';
import { PressArea } from '../basics/PressArea';
import { Text } from '../basics/Text';
import { render as renderInApp } from '../testing/render';
import { DoubleTapGuard as NativeGuard } from './DoubleTapGuard';
import { DoubleTapGuard as WebGuard } from './DoubleTapGuard.web';
import { Overlay } from './Overlay';

beforeEach(() => jest.useFakeTimers());

const hear: Record<string, () => void> = {};
const navigation = {
  isFocused: () => true,
  addListener: (event: string, heard: () => void) => void (hear[event] = heard),
};
const passes = (time: number) => act(() => jest.advanceTimersByTime(time));

const ways = {
  native: {
    Guard: NativeGuard,
    takesPress: () => screen.root!.props.onStartShouldSetResponderCapture() as boolean,
  },
  web: {
    Guard: WebGuard,
    takesPress: () => [screen.root!.props.style].flat(2).some((each) => each?.pointerEvents),
  },
};

test.each(['native', 'web'] as const)(
  'on %s, ignores the second tap of a double tap on new content, but not the first tap in the app',
  async (way) => {
    const { Guard, takesPress } = ways[way];
    const open = () =>
      render(
        <NavigationContext value={navigation as never}>
          <Guard>{null}</Guard>
        </NavigationContext>,
      );
    if (way === 'native') {
      await open();
      expect(takesPress()).toBe(false);
      await act(() => hear.focus());
      expect(takesPress()).toBe(false);
    }

    await renderInApp(
      <PressArea onPress={() => {}}>
        <Text>Details</Text>
      </PressArea>,
    );
    await fireEvent.press(screen.getByRole('button'));
    await open();
    expect(takesPress()).toBeTruthy();
    await passes(400);
    expect(takesPress()).toBeFalsy();

    // A message that covered it closes.
    await act(() => hear.focus());
    expect(takesPress()).toBeTruthy();
    await passes(400);
    expect(takesPress()).toBeFalsy();

    // A sheet closes, which is not a scene.
    const covered = (isOpen: boolean) => (
      <NavigationContext value={navigation as never}>
        <Guard>
          <Overlay visible={isOpen} label="Sheet">
            {null}
          </Overlay>
        </Guard>
      </NavigationContext>
    );
    await screen.rerender(covered(true));
    await passes(400);
    await screen.rerender(covered(false));
    expect(takesPress()).toBeTruthy();
    await passes(400);

    // A system alert closes.
    const ask = jest.spyOn(Alert, 'alert').mockImplementation();
    showAlert('Vantorel', 'Sure?');
    expect(takesPress()).toBeFalsy();
    await act(() => ask.mock.calls[0][2]![0].onPress!());
    expect(takesPress()).toBeTruthy();
    ask.mockRestore();
  },
);
