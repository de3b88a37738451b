import { screen } from '@testing-library/react-native';
import { render } from '../testing/render';
import { TabIcon } from './TabIcon';

test.each([
  [0, 'NOTIFICATIONS', 'no badge'],
  [1, 'NOTIFICATIONS', '1'],
  [99, 'NOTIFICATIONS', '99'],
  [100, 'NOTIFICATIONS', '99+'],
  [7, 'DASHBOARD', 'no badge'],
] as const)('shows %i unread notifications on the tab %s as %s', async (count, title, badge) => {
  await render(<TabIcon title={title} iconName="home" notificationCount={count} />);
  expect(String(screen.queryByText(/^\d+\+?$/)?.props.children ?? 'no badge')).toBe(badge);
});

test('has an icon for every tab', async () => {
  await render(
    <>
      <TabIcon title="EMERGENCY_booking" iconName="md-call" />
      <TabIcon title="EMERGENCY_booking" iconName="walking" />
      <TabIcon title="PROFILE" iconName="ios-notifications" />
    </>,
  );
  // "?" stands for an icon whose name is unknown.
  expect(screen.queryAllByText('?', { includeHiddenElements: true })).toHaveLength(0);
});
