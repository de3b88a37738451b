/*
 * Shows tab icons: a row with a focused one without a count and two with 7 and 120 notifications,
 * then one by itself with a different icon. The labels are given as text keys in capitals.
 */
import { View } from 'react-native';
import type { Example } from '.';
import { TabIcon } from '../frame/TabIcon';

export default [
  {
    title: 'Selected, with few and with many unread notifications',
    render: () => (
      <View style={{ flexDirection: 'row', overflow: 'hidden' }}>
        <TabIcon title="DASHBOARD" iconName="home" focused />
        <TabIcon title="NOTIFICATIONS" iconName="ios-notifications" notificationCount={7} />
        <TabIcon title="NOTIFICATIONS" iconName="ios-notifications" notificationCount={120} />
      </View>
    ),
  },
  {
    title: 'The emergency tab, with an icon of another set',
    render: () => <TabIcon title="EMERGENCY_booking" iconName="walking" />,
  },
] satisfies Example[];
