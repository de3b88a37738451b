import { useState } from 'react';
import type { Piece } from '.';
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

export default [{ title: 'One of two', render: TwoTabs }] satisfies Piece[];
