import { fireEvent, screen } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { theme } from '@/core/theme';
import { render } from '../testing/render';
import { RadioButtonItem } from './ChoiceRow';

test('a row that is not drawn anew still calls the latest owner with the latest item', async () => {
  const first = jest.fn();
  const latest = jest.fn();
  const row = { id: 1, title: '30 min' };
  await render(
    <RadioButtonItem
      {...row}
      item="old"
      onClickRadioButton={first}
      listItemTitleStyle={{ color: 'green' }}
    />,
  );
  await screen.rerender(
    <RadioButtonItem
      {...row}
      item="new"
      onClickRadioButton={latest}
      listItemTitleStyle={{ color: 'blue' }}
    />,
  );
  expect(screen.getByText('30 min')).toHaveStyle({ color: 'green' });

  await fireEvent.press(screen.getByRole('radio', { name: '30 min' }));
  expect(latest).toHaveBeenCalledWith('new');
  expect(first).not.toHaveBeenCalled();
});

test('a chosen row says so, to eyes and ears', async () => {
  await render(<RadioButtonItem title="60 min" isChecked />);
  expect(screen.getByRole('radio', { checked: true })).toBeVisible();
  expect(StyleSheet.flatten(screen.getByText('60 min').props.style)).toMatchObject({
    color: theme.colors.primary,
    fontFamily: theme.fonts.bold,
  });
});
