import Svg, { Circle, Path } from 'react-native-svg';
import { theme } from '@/core/theme';

/** The colours of charts. Each has its own pattern, for colour-blind users. */
export const chartStyles = {
  blue: { color: '#38aaf7', pattern: 'plain' },
  red: { color: '#f78576', pattern: 'stripes' },
  yellow: { color: '#f8d389', pattern: 'dots' },
  violet: { color: '#a1b1ea', pattern: 'lines' },
  gray: { color: theme.colors.gray, pattern: 'blocks' },
} as const;

export type ChartStyle = (typeof chartStyles)[keyof typeof chartStyles];

/**
 * Each pattern is a white line over the coloured line: thinner, dashed or dotted. `width` is that
 * of the coloured line.
 */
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

/** A thick line with a colour and a pattern along an SVG path: a slice of a ring, or a bar. */
export const Stroke = ({ path, width, style: { color, pattern } }: StrokeProps) => {
  const patternProps = patterns[pattern](width);
  return (
    <>
      <Path d={path} stroke={color} strokeWidth={width} fill="none" />
      {patternProps && (
        <Path
          d={path}
          stroke={theme.colors.white}
          strokeOpacity={0.8}
          {...patternProps}
          fill="none"
        />
      )}
    </>
  );
};

export type Slice = { key: string; value: number; style: ChartStyle };

type DonutChartProps = { slices: Slice[]; size?: number; holeRadius?: number };

/** Hidden from screen readers: show the values of the chart as text beside it. */
export const DonutChart = ({ slices, size = 150, holeRadius = 50 }: DonutChartProps) => {
  const centre = size / 2;
  const width = centre - holeRadius;
  const radius = holeRadius + width / 2;
  const shown = slices.filter(({ value }) => value > 0);
  const total = shown.reduce((sum, { value }) => sum + value, 0);
  /** The point on the ring at a share of its length: 0 is at the top, 0.25 at the right. */
  const pointAt = (share: number) => {
    const angle = 2 * Math.PI * share;
    return `${centre + radius * Math.sin(angle)} ${centre - radius * Math.cos(angle)}`;
  };
  /** A path of two arcs: a single SVG arc can't be a full ring. */
  const pathBetween = (from: number, to: number) => {
    const arc = `A${radius} ${radius} 0 0 1`;
    return `M${pointAt(from)}${arc} ${pointAt((from + to) / 2)}${arc} ${pointAt(to)}`;
  };
  const circumference = 2 * Math.PI * radius;
  const gap = shown.length > 1 ? 2 / circumference : 0;
  const startOf = (index: number) =>
    shown.slice(0, index).reduce((sum, { value }) => sum + value / total, 0);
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
      {shown.map(({ key, value, style }, index) => {
        const start = startOf(index);
        // Keep even the smallest slice visible.
        const end = start + Math.max(value / total - gap, gap / 2);
        return <Stroke key={key} width={width} style={style} path={pathBetween(start, end)} />;
      })}
    </Svg>
  );
};

export const LegendSwatch = ({ style }: { style: ChartStyle }) => (
  <DonutChart size={24} holeRadius={4} slices={[{ key: 'mark', value: 1, style }]} />
);
