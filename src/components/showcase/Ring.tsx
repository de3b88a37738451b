import { View } from 'react-native';
import type { Piece } from '.';
import { InkMark, inks, Ring } from '../basics/Ring';
import { Text } from '../basics/Text';

const slicesOf = (...values: number[]) =>
  Object.entries(inks).map(([key, ink], place) => ({ key, ink, value: values[place] ?? 0 }));

const draw = (...values: number[]) => (
  <View style={{ flexDirection: 'row', alignItems: 'center', gap: 20 }}>
    <Ring slices={slicesOf(...values)} />
    <View style={{ gap: 8 }}>
      {slicesOf(...values).map(({ key, ink, value }) => (
        <View key={key} style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
          <InkMark ink={ink} />
          <Text>{value}</Text>
        </View>
      ))}
    </View>
  </View>
);

export default [
  { title: 'Shares of a whole, by colour and by pattern', render: () => draw(12, 7, 5, 3) },
  { title: 'A very small part', render: () => draw(1, 400, 3) },
  { title: 'Only one part', render: () => draw(0, 4) },
  { title: 'Nothing yet', render: () => draw() },
] satisfies Piece[];
