import { screen, userEvent } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { Text } from '../basics/Text';
import { TextInput } from '../forms/TextInput';
import { render } from '../testing/render';
import { CardItem } from './Card';
import { List, ListItem } from './List';

test('a row calls its owner once, wherever it is pressed', async () => {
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

test('of a disabled row only the title can be pressed', async () => {
  const press = jest.fn();
  await render(
    <ListItem disabled title="Court" onPress={press} renderLeftComponent={() => <Text>1</Text>} />,
  );
  await userEvent.press(screen.getByText('1'));
  expect(press).not.toHaveBeenCalled();
  await userEvent.press(screen.getByText('Court'));
  expect(press).toHaveBeenCalledTimes(1);
});

test('what holds a field is no button around it, and can be pressed all the same', async () => {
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

test('a list shows its own header before its title, and none for an empty title', async () => {
  await render(<List headerTitle="Title" headerTitleComponent={() => <Text>Own</Text>} />);
  expect(screen.queryByText('Title')).toBeNull();
  expect(screen.getByText('Own')).toBeVisible();
  await screen.rerender(<List headerTitle="" />);
  expect(screen.queryByRole('heading')).toBeNull();
});

const own = { padding: 30 };
const { light, medium } = theme.borderColors;
test.each([
  [{ header: true }, { padding: moderateScale(10), borderTopWidth: 1.5, borderColor: medium }],
  [
    { header: true, noPadding: true },
    { padding: 0, borderTopWidth: 1.5 },
  ],
  [{ separator: 'no such colour' }, { padding: 30, borderColor: light }],
])("a section's flags win over its owner's style: %j", async (flags, look) => {
  await render(<CardItem {...flags} cardItemContainerStyle={own} />);
  expect(StyleSheet.flatten(screen.root!.props.style)).toMatchObject(look);
});
