import { NavigationContext } from '@react-navigation/native';
import { act, render } from '@testing-library/react-native';
import { EventBus } from '@/core/eventBus';
import { useOnReturn } from './tabVisits';

test('reloads a tab after an outage, but a hidden one only when the user returns to it', async () => {
  const listeners: Record<string, () => void> = {};
  const navigation = {
    getState: () => ({ type: 'tab' }),
    isFocused: jest.fn(() => true),
    addListener: (event: string, listener: () => void) => void (listeners[event] = listener),
  };
  const load = jest.fn();
  const Tab = () => {
    useOnReturn(load);
    return null;
  };
  await render(
    <NavigationContext value={navigation as never}>
      <Tab />
    </NavigationContext>,
  );
  await act(() => EventBus.emit('reloadScreen'));
  expect(load).toHaveBeenCalledTimes(1);

  navigation.isFocused.mockReturnValue(false);
  await act(() => EventBus.emit('reloadScreen'));
  expect(load).toHaveBeenCalledTimes(1);
  await act(() => listeners.focus());
  expect(load).toHaveBeenCalledTimes(2);
});
