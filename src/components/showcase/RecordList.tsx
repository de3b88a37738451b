/*
 * Shows a paged list live and in three fixed states: loading, empty, and failed with cached
 * records. In the live one, each request raises the loading flag, waits 600 ms, then works out the
 * new items and lowers the flag. The fixed ones spread shared props and override what differs.
 */
import { useState } from 'react';
import type { Example } from '.';
import { Card, CardItem } from '../lists/Card';
import { RecordList } from '../lists/RecordList';
import { Text } from '../basics/Text';

type Record = { id: number; title: string };

/**
 * The end is exclusive: `records(1, 4)` gives ids 1, 2 and 3.
 */
const records = (from: number, to: number): Record[] =>
  Array.from({ length: to - from }, (_, index) => ({
    id: from + index,
    title: `Booking ${from + index}`,
  }));
const renderRecord = ({ title }: Record) => (
  <Card>
    <CardItem header>
      <Text tag="h3">{title}</Text>
    </CardItem>
    <CardItem>
      <Text>Arabic to Swedish, Thursday at 14:00</Text>
    </CardItem>
  </Card>
);
const nothing = () => {};

/** Simulates a server: each refresh adds a new record at the top. */
function Pages() {
  const [items, setItems] = useState(() => records(100, 120));
  const [isLoading, setLoading] = useState(false);
  // Starting from ids 100 to 119, a refresh prepends 99 and a next page appends 120 to 139. Both
  // read an id at one end, so the list must not be empty.
  const load = (change: (before: Record[]) => Record[]) => () => {
    setLoading(true);
    setTimeout(() => {
      // `change` runs as a state updater: overlapping loads build on the latest items and repeat
      // no id.
      setItems(change);
      setLoading(false);
    }, 600);
  };
  return (
    <RecordList
      items={items}
      renderItem={renderRecord}
      isLoading={isLoading}
      onRefresh={load((all) => [...records(all[0].id - 1, all[0].id), ...all])}
      onNextPage={load((all) => [...all, ...records(all.at(-1)!.id + 1, all.at(-1)!.id + 21)])}
    />
  );
}

const emptyList = {
  items: [] as Record[],
  renderItem: renderRecord,
  isLoading: false,
  onRefresh: nothing,
};

export default [
  { title: 'Several pages; a refresh adds a record', height: 420, render: () => <Pages /> },
  {
    title: 'Loading',
    height: 240,
    render: () => <RecordList {...emptyList} isLoading emptyText="You have no bookings" />,
  },
  {
    title: 'Empty',
    height: 260,
    render: () => <RecordList {...emptyList} emptyText={'You have no bookings\nPull to refresh'} />,
  },
  {
    title: 'Offline, with cached records',
    height: 320,
    render: () => (
      <RecordList
        {...emptyList}
        items={records(1, 4)}
        error="Theres a problem with your connection. Please try again"
      />
    ),
  },
] satisfies Example[];
