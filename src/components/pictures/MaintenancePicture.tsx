/*
 * Draws a speech bubble on a pale disc with two gears inside it. `Gear` draws around its own
 * origin and is then scaled and moved, so `x` and `y` are its centre in picture units whatever its
 * size. Each of its four bars passes through the centre and sticks out 8 units beyond the disc at
 * both ends (34 against 26), which makes two teeth per bar.
 */
import Svg, { Circle, G, Path, Rect, type SvgProps } from 'react-native-svg';
import { theme } from '@/core/theme';

/**
 * `white` fills both the bubble and the hole of a gear, so the hole looks cut out only on a white
 * ground.
 */
const { lightPrimary, primary, secondary, white } = theme.colors;

/** Eight teeth around a ring. */
const Gear = ({ x, y, size, color }: { x: number; y: number; size: number; color: string }) => (
  <G transform={`translate(${x} ${y}) scale(${size})`}>
    {[0, 45, 90, 135].map((turn) => (
      <Rect
        key={turn}
        x={-6}
        y={-34}
        width={12}
        height={68}
        rx={4}
        transform={`rotate(${turn})`}
        fill={color}
      />
    ))}
    <Circle r={26} fill={color} />
    <Circle r={11} fill={white} />
  </G>
);

/** A conversation that is being repaired, for a light ground. */
export const MaintenancePicture = (props: SvgProps) => (
  <Svg viewBox="0 0 200 200" aria-hidden {...props}>
    <Circle cx={100} cy={96} r={88} fill={lightPrimary} />
    <Path
      d="M52 42h96a18 18 0 0 1 18 18v64a18 18 0 0 1-18 18H98l-28 26v-26H52a18 18 0 0 1-18-18V60a18 18 0 0 1 18-18z"
      fill={white}
      stroke={primary}
      strokeWidth={6}
      strokeLinejoin="round"
    />
    <Gear x={84} y={86} size={0.86} color={primary} />
    <Gear x={128} y={108} size={0.56} color={secondary} />
  </Svg>
);
