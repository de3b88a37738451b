/*
 * Draws a donut chart with a legend beside it. Both get their slices from the same values, so each
 * number stands next to the style its slice is drawn in.
 */
import { View } from 'react-native';
import type { Piece } from '.';
import { LegendSwatch, chartStyles, DonutChart } from '../basics/DonutChart';
import { Text } from '../basics/Text';

/**
 * Pairs values with the chart styles by position. Without a value a style gets 0, so `draw(0, 4)`
 * fills only the second slice, and `draw()` none.
 */
const slicesOf = (...values: number[]) =>
  Object.entries(chartStyles).map(([key, style], place) => ({
    key,
    style,
    value: values[place] ?? 0,
  }));

const draw = (...values: number[]) => (
  <View style={{ flexDirection: 'row', alignItems: 'center', gap: 20 }}>
    <DonutChart slices={slicesOf(...values)} />
    <View style={{ gap: 8 }}>
      {slicesOf(...values).map(({ key, style, value }) => (
        <View key={key} style={{ flexDirection: 'row', alignItems: 'center', gap: 8 }}>
          <LegendSwatch style={style} />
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
