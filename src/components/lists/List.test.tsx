import { screen } from '@testing-library/react-native';
import { Text } from '../basics/Text';
import { render } from '../testing/render';
import { List } from './List';

test('shows `headerTitleComponent` instead of the title, and no header for an empty title', async () => {
  await render(<List headerTitle="Title" headerTitleComponent={() => <Text>Own</Text>} />);
  expect(screen.queryByText('Title')).toBeNull();
  expect(screen.getByText('Own')).toBeVisible();
  await screen.rerender(<List headerTitle="" />);
  expect(screen.queryByRole('heading')).toBeNull();
});
