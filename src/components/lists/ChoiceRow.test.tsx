import { fireEvent, screen } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { theme } from '@/core/theme';
import { render } from '../testing/render';
import { RadioButtonItem } from './ChoiceRow';

test('passes the latest item to the latest callback although the row is memoized', async () => {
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

test('marks a chosen row by its colour and for screen readers', async () => {
  await render(<RadioButtonItem title="60 min" isChecked />);
  expect(screen.getByRole('radio', { checked: true })).toBeVisible();
  expect(StyleSheet.flatten(screen.getByText('60 min').props.style)).toMatchObject({
    color: theme.colors.primary,
    fontFamily: theme.fonts.bold,
  });
});
