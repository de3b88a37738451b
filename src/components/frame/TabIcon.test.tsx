import { screen } from '@testing-library/react-native';
import { render } from '../testing/render';
import { TabIcon } from './TabIcon';

test.each([
  ['NOTIFICATIONS', 0, null],
  ['NOTIFICATIONS', 1, '1'],
  ['NOTIFICATIONS', 99, '99'],
  ['NOTIFICATIONS', 100, '99+'],
  ['DASHBOARD', 7, null],
] as const)(
  'shows for the tab %s with %i unread messages the badge %s',
  async (title, count, badge) => {
    await render(<TabIcon title={title} iconName="home" notificationCount={count} />);
    expect(screen.queryByText(/^\d+\+?$/)?.props.children ?? null).toEqual(
      badge && (badge === '99+' ? badge : Number(badge)),
    );
  },
);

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
