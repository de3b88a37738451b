/*
 * Shows the donut chart beside a legend of its values. The chart and the legend are built from the
 * same slices, so their patterns and order agree.
 */
import { View } from 'react-native';
import type { Example } from '.';
import { LegendSwatch, chartStyles, DonutChart } from '../basics/DonutChart';
import { Text } from '../basics/Text';

/**
 * Pairs values with the chart styles by position. Missing values become 0 and surplus ones are
 * dropped: `slicesOf(0, 4)` gives the second style 4 and all others 0.
 */
const slicesOf = (...values: number[]) =>
  Object.entries(chartStyles).map(([key, style], index) => ({
    key,
    style,
    value: values[index] ?? 0,
  }));

const renderChart = (...values: number[]) => (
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

/**
 * The calls cover the edge cases: 1 beside 400 is a sliver, and no arguments at all make every
 * slice 0.
 */
export default [
  { title: 'Slices with colours and patterns', render: () => renderChart(12, 7, 5, 3) },
  { title: 'A very small slice', render: () => renderChart(1, 400, 3) },
  { title: 'A single slice', render: () => renderChart(0, 4) },
  { title: 'Empty', render: () => renderChart() },
] satisfies Example[];
