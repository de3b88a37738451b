import { NavigationContext } from '@react-navigation/native';
import { Platform } from 'react-native';
import { render } from '../testing/render';
import { LightBoxModal } from './LightBoxModal';
import { Overlay } from './Overlay';

const listeners = new Set<(event: object) => void>();
const documentStub = {
  addEventListener: (_: string, listener: () => void) => listeners.add(listener),
  removeEventListener: (_: string, listener: () => void) => listeners.delete(listener),
};

/** On the web, the back button arrives as an Escape event with `isTrusted: false`. */
const press = (key: 'Escape' | 'back') => {
  const event = { key: 'Escape', isTrusted: key === 'Escape', preventDefault: jest.fn() };
  for (const listener of listeners) listener(event);
  return event.preventDefault.mock.calls.length > 0;
};

beforeEach(() => {
  jest.replaceProperty(Platform, 'OS', 'web');
  Object.assign(global, { document: documentStub });
});
afterEach(() => {
  jest.restoreAllMocks();
  Reflect.deleteProperty(global, 'document');
});

const scene = (isFocused: boolean) =>
  ({ isFocused: () => isFocused, addListener: () => () => {} }) as never;
const [closeFront, closeBehind] = [jest.fn(), jest.fn()];

test("closes the overlay in front with Escape, but not with the browser's back button", async () => {
  await render(
    <>
      <NavigationContext value={scene(true)}>
        <LightBoxModal onEscape={closeFront} />
      </NavigationContext>
      <NavigationContext value={scene(false)}>
        <LightBoxModal onEscape={closeBehind} />
      </NavigationContext>
    </>,
  );
  expect(press('back')).toBe(false);
  expect(press('Escape')).toBe(true);
  expect([closeFront, closeBehind].map(({ mock }) => mock.calls.length)).toEqual([1, 0]);
});

test('ignores Escape in background tabs, except in dialogs over the whole app', async () => {
  await render(
    <NavigationContext value={scene(false)}>
      <LightBoxModal onEscape={closeBehind} />
    </NavigationContext>,
  );
  expect([press('back'), press('Escape')]).toEqual([false, false]);
  await render(
    <NavigationContext value={scene(false)}>
      <Overlay visible label="Menu" onEscape={closeFront}>
        {null}
      </Overlay>
    </NavigationContext>,
  );
  expect([press('back'), press('Escape')]).toEqual([true, true]);
  expect(closeBehind).not.toHaveBeenCalled();
});
