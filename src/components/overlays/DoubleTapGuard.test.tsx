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

const listeners: Record<string, () => void> = {};
const navigation = {
  isFocused: () => true,
  addListener: (event: string, listener: () => void) => void (listeners[event] = listener),
};
const wait = (time: number) => act(() => jest.advanceTimersByTime(time));

const versions = {
  native: {
    Guard: NativeGuard,
    ignoresPresses: () => screen.root!.props.onStartShouldSetResponderCapture() as boolean,
  },
  web: {
    Guard: WebGuard,
    ignoresPresses: () => [screen.root!.props.style].flat(2).some((each) => each?.pointerEvents),
  },
};

test.each(['native', 'web'] as const)(
  'ignores the second tap of a double tap on a scene that has just opened (%s)',
  async (version) => {
    const { Guard, ignoresPresses } = versions[version];
    const scene = (opening?: number) => (
      <NavigationContext value={navigation as never}>
        <Guard opening={opening}>{null}</Guard>
      </NavigationContext>
    );
    const open = () => render(scene());
    if (version === 'native') {
      await open();
      expect(ignoresPresses()).toBe(false);
      await act(() => listeners.focus());
      expect(ignoresPresses()).toBe(false);
      // The content moves: even the first press could hit the wrong button.
      await screen.rerender(scene(1));
      expect(ignoresPresses()).toBe(true);
    }

    await renderInApp(
      <PressArea onPress={() => {}}>
        <Text>Details</Text>
      </PressArea>,
    );
    await fireEvent.press(screen.getByRole('button'));
    await open();
    expect(ignoresPresses()).toBeTruthy();
    await wait(400);
    expect(ignoresPresses()).toBeFalsy();

    // Presses are also ignored for a moment after a message that covered the scene has closed.
    await act(() => listeners.focus());
    expect(ignoresPresses()).toBeTruthy();
    await wait(400);
    expect(ignoresPresses()).toBeFalsy();

    // A sheet that covered the scene closes. The navigator doesn't report this, as a sheet isn't a
    // scene.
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
    await wait(400);
    await screen.rerender(covered(false));
    expect(ignoresPresses()).toBeTruthy();
    await wait(400);

    // After a system alert has closed, presses are ignored for a moment as well.
    const ask = jest.spyOn(Alert, 'alert').mockImplementation();
    showAlert('Vantorel', 'Sure?');
    expect(ignoresPresses()).toBeFalsy();
    await act(() => ask.mock.calls[0][2]![0].onPress!());
    expect(ignoresPresses()).toBeTruthy();
    ask.mockRestore();
  },
);
