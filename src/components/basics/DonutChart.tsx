import Svg, { Circle, Path } from 'react-native-svg';
import { theme } from '@/core/theme';

/** The colours of charts. Each has a pattern of its own, for people who can't tell colours apart. */
export const chartStyles = {
  blue: { color: '#38aaf7', pattern: 'plain' },
  red: { color: '#f78576', pattern: 'stripes' },
  yellow: { color: '#f8d389', pattern: 'dots' },
  violet: { color: '#a1b1ea', pattern: 'lines' },
  gray: { color: theme.colors.gray, pattern: 'blocks' },
} as const;

export type ChartStyle = (typeof chartStyles)[keyof typeof chartStyles];

/** Each pattern is a second line over the coloured one of that width: thinner, dashed or dotted. */
const patterns = {
  plain: () => null,
  stripes: (width: number) => ({
    strokeWidth: width,
    strokeDasharray: [Math.max(2, width / 9), Math.max(3.5, width / 4)],
  }),
  dots: (width: number) => ({
    strokeWidth: Math.max(3, width / 4),
    strokeDasharray: [0.1, Math.max(6, width / 2.2)],
    strokeLinecap: 'round' as const,
  }),
  lines: (width: number) => ({ strokeWidth: width / 4 }),
  blocks: (width: number) => ({
    strokeWidth: width / 2,
    strokeDasharray: [width / 2, width / 2],
  }),
};

type StrokeProps = { path: string; width: number; style: ChartStyle };

/** A broad line in colour and pattern along any SVG path: an arc of a ring, or a bar. */
export const Stroke = ({ path, width, style: { color, pattern } }: StrokeProps) => {
  const drawn = patterns[pattern](width);
  return (
    <>
      <Path d={path} stroke={color} strokeWidth={width} fill="none" />
      {drawn && (
        <Path d={path} stroke={theme.colors.white} strokeOpacity={0.8} {...drawn} fill="none" />
      )}
    </>
  );
};

export type Slice = { key: string; value: number; style: ChartStyle };

type DonutChartProps = { slices: Slice[]; size?: number; hole?: number };

/** A ring chart. Screen readers skip it: the same has to stand beside it in words. */
export const DonutChart = ({ slices, size = 150, hole = 50 }: DonutChartProps) => {
  const centre = size / 2;
  const width = centre - hole;
  const radius = hole + width / 2;
  const shown = slices.filter(({ value }) => value > 0);
  const total = shown.reduce((sum, { value }) => sum + value, 0);
  /** The point at that share of the ring, clockwise from the top. */
  const pointAt = (share: number) => {
    const angle = 2 * Math.PI * share;
    return `${centre + radius * Math.sin(angle)} ${centre - radius * Math.cos(angle)}`;
  };
  /** Drawn in two halves: SVG draws no arc that ends where it begins, as a full ring does. */
  const arc = (from: number, to: number) => {
    const turn = `A${radius} ${radius} 0 0 1`;
    return `M${pointAt(from)}${turn} ${pointAt((from + to) / 2)}${turn} ${pointAt(to)}`;
  };
  const gap = shown.length > 1 ? 2 / (2 * Math.PI * radius) : 0;
  const startOf = (place: number) =>
    shown.slice(0, place).reduce((sum, { value }) => sum + value / total, 0);
  return (
    <Svg width={size} height={size} aria-hidden>
      <Circle
        cx={centre}
        cy={centre}
        r={radius}
        stroke={theme.colors.grey}
        strokeWidth={total ? 0 : width}
        fill="none"
      />
      {shown.map(({ key, value, style }, place) => {
        const start = startOf(place);
        // Even the smallest part stays visible.
        const end = start + Math.max(value / total - gap, gap / 2);
        return <Stroke key={key} width={width} style={style} path={arc(start, end)} />;
      })}
    </Svg>
  );
};

/** Shows in a legend what a part of the chart looks like. */
export const LegendSwatch = ({ style, size = 24 }: { style: ChartStyle; size?: number }) => (
  <DonutChart size={size} hole={size / 6} slices={[{ key: 'mark', value: 1, style }]} />
);
