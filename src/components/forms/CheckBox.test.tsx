import { fireEvent, screen } from '@testing-library/react-native';
import { fontSizes } from '@/core/theme';
import { render } from '../testing/render';
import { CheckBox } from './CheckBox';

test('calls `onClick` when the text of a checkbox is pressed, without checking the box itself', async () => {
  const click = jest.fn();
  await render(
    <CheckBox isChecked={false} onClick={click} rightText="I agree" textStyle={{ fontSize: 40 }} />,
  );
  await fireEvent.press(screen.getByText('I agree'));
  expect(click).toHaveBeenCalledTimes(1);
  expect(screen.getByRole('checkbox', { name: 'I agree' })).not.toBeChecked();
  expect(screen.getByText('I agree')).toHaveStyle({ fontSize: fontSizes().h5 });
});
