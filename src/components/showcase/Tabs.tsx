/*
 * Shows two tabs driven by one boolean. The right tab takes its negation, so exactly one is active
 * at a time.
 */
import { useState } from 'react';
import type { Example } from '.';
import { Tabs } from '../lists/Tabs';

function TwoTabs() {
  const [isLeft, setLeft] = useState(true);
  return (
    <Tabs
      leftTabText="Upcoming"
      rightTabText="Past"
      leftTabActive={isLeft}
      rightTabActive={!isLeft}
      leftTabPress={() => setLeft(true)}
      rightTabPress={() => setLeft(false)}
    />
  );
}

export default [{ title: 'Two tabs', render: TwoTabs }] satisfies Example[];
