import { screen, userEvent } from '@testing-library/react-native';
import { Text } from '../basics/Text';
import { TextInput } from '../forms/TextInput';
import { render } from '../testing/render';
import { ListItem } from './ListItem';

test('calls `onPress` once, wherever the row is pressed', async () => {
  const press = jest.fn();
  await render(
    <ListItem title="Profile" onPress={press} renderRightComponent={() => <Text>14:00</Text>} />,
  );
  await userEvent.press(screen.getByText('Profile'));
  expect(press).toHaveBeenCalledTimes(1);
  await userEvent.press(screen.getByText('14:00'));
  expect(press).toHaveBeenCalledTimes(2);
  expect(screen.getAllByRole('button')).toHaveLength(1);
});

test('keeps only the title pressable when a row is disabled', async () => {
  const press = jest.fn();
  await render(
    <ListItem disabled title="Court" onPress={press} renderLeftComponent={() => <Text>1</Text>} />,
  );
  await userEvent.press(screen.getByText('1'));
  expect(press).not.toHaveBeenCalled();
  await userEvent.press(screen.getByText('Court'));
  expect(press).toHaveBeenCalledTimes(1);
});

test("doesn't mark a row with a text field as a button, but lets the user press it", async () => {
  const press = jest.fn();
  await render(
    <ListItem
      onPress={press}
      renderLeftComponent={() => <Text>1</Text>}
      renderTitleComponent={() => <TextInput label="Reference" />}
    />,
  );
  expect(screen.queryByRole('button')).toBeNull();
  await userEvent.press(screen.getByText('1'));
  expect(press).toHaveBeenCalledTimes(1);
});
