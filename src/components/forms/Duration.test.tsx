import { fireEvent, screen } from '@testing-library/react-native';
import { get, type TextKey } from '@/i18n';
import { render } from '../testing/render';
import { Duration } from './Duration';

test('reports a chosen hour or minute below 10 as a string with two digits', async () => {
  const change = jest.fn();
  await render(<Duration maxHours={12} onChangeValue={change} />);
  expect(change).not.toHaveBeenCalled();
  const press = (key: TextKey, text: string) => {
    const wheel = screen.getByRole('slider', { name: get(key) });
    return fireEvent(wheel, 'keyDown', { nativeEvent: { key: text }, preventDefault() {} });
  };
  await press('MINUTES', 'End');
  expect(change).toHaveBeenLastCalledWith('01', 59);
  await press('HOUR', 'End');
  expect(change).toHaveBeenLastCalledWith(12, 59);
});
