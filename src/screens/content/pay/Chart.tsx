import { Platform, StyleSheet, View } from 'react-native';
import Svg, { Line, Text as SvgText } from 'react-native-svg';
import { chartStyles, PressArea, Stroke, useFontSizes } from '@/components';
import { theme } from '@/core/theme';
import { useZoom } from './useZoom';

export type ChartPoint = {
  v: number;
  name: string;
  /** The month of the work. Its payment can be in a later month. */
  month: string;
};

type Props = {
  width: number;
  height: number;
  data: ChartPoint[];
  onPressInEvent: (point: ChartPoint) => void;
};

const BAR = 20;
/** Free space at both ends of the chart. It shrinks if the bars need the width. */
const PADDING = 40;

/** A bar chart. Pinch to zoom, drag to scroll. */
export function Chart({ width, height, data, onPressInEvent }: Props) {
  const { zoom, offset, isDragging, handlers } = useZoom(width);
  const sizes = useFontSizes();

  const gaps = Math.max(1, data.length - 1);
  const padding = Math.min(PADDING, Math.max(BAR, (width - gaps * 1.3 * BAR) / 2));
  const step = ((width - 2 * padding) / gaps) * zoom;
  const barX = (index: number) =>
    data.length > 1 ? padding * zoom + index * step - offset : (width * zoom) / 2 - offset;

  // The labels follow the user's text size, but shrink before they would overlap.
  const fontSize = Math.min(sizes.h6, step / 2.2);
  const amounts = data.map(({ v }) => formatAmount(v));
  const longestLength = Math.max(0, ...amounts.map(({ length }) => length));
  const baseline = height - 3.4 * fontSize;
  const maxBarHeight = baseline - 0.62 * fontSize * longestLength - 16;
  const maxAmount = Math.max(0, ...data.map(({ v }) => v));
  const barTop = (v: number) =>
    baseline - (maxAmount > 0 ? Math.max(0, v / maxAmount) * maxBarHeight : 0);

  return (
    <View {...handlers} style={[styles.chart, { width, height }]}>
      <Svg width={width} height={height} aria-hidden>
        {data.map(({ v, name, month }, index) => {
          const x = barX(index);
          const top = barTop(v);
          const textStyle = { ...label, fontSize };
          return [
            <Stroke
              key={month}
              width={Math.min(BAR, step * 0.8)}
              style={chartStyles.blue}
              path={`M${x} ${baseline}V${top}`}
            />,
            <SvgText
              key={`${month} amount`}
              {...textStyle}
              textAnchor="end"
              transform={`translate(${x - fontSize / 3} ${top - 5}) rotate(90)`}
            >
              {amounts[index]}
            </SvgText>,
            ...name.split('\n').map((line, lineIndex) => (
              <SvgText
                key={`${month} ${line}`}
                {...textStyle}
                textAnchor="start"
                transform={`translate(${x + fontSize / 4 - lineIndex * fontSize * 1.1} ${baseline + 6}) rotate(105)`}
              >
                {line}
              </SvgText>
            )),
          ];
        })}
        <Line x1={0} x2={width} y1={baseline} y2={baseline} stroke={theme.borderColors.dark} />
      </Svg>
      {data.map((point, index) => (
        <PressArea
          key={point.month}
          accessibilityLabel={`${point.name.replace('\n', ' ')}, ${amounts[index]}`}
          onPress={() => !isDragging.current && onPressInEvent(point)}
          style={[
            styles.bar,
            { left: barX(index) - Math.min(step, 2 * BAR) / 2, width: Math.min(step, 2 * BAR) },
          ]}
        />
      ))}
    </View>
  );
}

const formatAmount = (v: number) => (v === 0 ? '0' : v.toFixed(2));

const label = { fill: theme.colors.darkGray, fontFamily: theme.fonts.regular };

const styles = StyleSheet.create({
  chart: {
    overflow: 'hidden',
    userSelect: 'none',
    // Keeps the browser from zooming the whole page on a pinch.
    ...Platform.select({ web: { touchAction: 'pan-y' } as object }),
  },
  bar: { position: 'absolute', top: 0, bottom: 0 },
});
