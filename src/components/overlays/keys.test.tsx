import { NavigationContext } from '@react-navigation/native';
import { Platform } from 'react-native';
import { render } from '../testing/render';
import { LightBoxModal } from './MessageCard';
import { Overlay } from './Overlay';

const listening = new Set<(event: object) => void>();
const page = {
  addEventListener: (_: string, hear: () => void) => listening.add(hear),
  removeEventListener: (_: string, hear: () => void) => listening.delete(hear),
};

/** Back in a browser comes as an Escape that nobody pressed. */
const press = (key: 'Escape' | 'back') => {
  const event = { key: 'Escape', isTrusted: key === 'Escape', preventDefault: jest.fn() };
  for (const hear of listening) hear(event);
  return event.preventDefault.mock.calls.length > 0;
};

beforeEach(() => {
  jest.replaceProperty(Platform, 'OS', 'web');
  Object.assign(global, { document: page });
});
afterEach(() => {
  jest.restoreAllMocks();
  Reflect.deleteProperty(global, 'document');
});

const scene = (isFocused: boolean) =>
  ({ isFocused: () => isFocused, addListener: () => () => {} }) as never;
const [front, behind] = [jest.fn(), jest.fn()];

test('Escape closes the box in front, which leaves the back button to the frame inside', async () => {
  await render(
    <>
      <NavigationContext value={scene(true)}>
        <LightBoxModal onEscape={front} />
      </NavigationContext>
      <NavigationContext value={scene(false)}>
        <LightBoxModal onEscape={behind} />
      </NavigationContext>
    </>,
  );
  expect(press('back')).toBe(false);
  expect(press('Escape')).toBe(true);
  expect([front, behind].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
});

test('a box in a tab behind keeps no key from the app; a dialog lies over all tabs', async () => {
  await render(
    <NavigationContext value={scene(false)}>
      <LightBoxModal onEscape={behind} />
    </NavigationContext>,
  );
  expect([press('back'), press('Escape')]).toEqual([false, false]);
  await render(
    <NavigationContext value={scene(false)}>
      <Overlay visible label="Menu" onEscape={front}>
        {null}
      </Overlay>
    </NavigationContext>,
  );
  expect([press('back'), press('Escape')]).toEqual([true, true]);
  expect(behind).not.toHaveBeenCalled();
});
