import { useState } from 'react';
import type { Piece } from '.';
import { Card, CardItem } from '../lists/Card';
import { RecordList } from '../lists/RecordList';
import { Text } from '../basics/Text';

type Record = { id: number; title: string };

const records = (from: number, to: number): Record[] =>
  Array.from({ length: to - from }, (_, place) => ({
    id: from + place,
    title: `Booking ${from + place}`,
  }));
const draw = ({ title }: Record) => (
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

/** Answers after a moment, as a back-end does: a refresh brings a new record on top. */
function Pages() {
  const [items, setItems] = useState(() => records(100, 120));
  const [isLoading, setLoading] = useState(false);
  const load = (change: (before: Record[]) => Record[]) => () => {
    setLoading(true);
    setTimeout(() => {
      setItems(change);
      setLoading(false);
    }, 600);
  };
  return (
    <RecordList
      items={items}
      renderItem={draw}
      isLoading={isLoading}
      onRefresh={load((all) => [...records(all[0].id - 1, all[0].id), ...all])}
      onNextPage={load((all) => [...all, ...records(all.at(-1)!.id + 1, all.at(-1)!.id + 21)])}
    />
  );
}

const still = { items: [] as Record[], renderItem: draw, isLoading: false, onRefresh: nothing };

export default [
  { title: 'Page after page; a refresh brings one more', height: 420, render: () => <Pages /> },
  {
    title: 'On its way',
    height: 240,
    render: () => <RecordList {...still} isLoading emptyText="You have no bookings" />,
  },
  {
    title: 'Empty',
    height: 260,
    render: () => <RecordList {...still} emptyText={'You have no bookings\nPull to refresh'} />,
  },
  {
    title: 'Without a connection, with what was there before',
    height: 320,
    render: () => (
      <RecordList
        {...still}
        items={records(1, 4)}
        error="Theres a problem with your connection. Please try again"
      />
    ),
  },
] satisfies Piece[];
