/*
 * Draws a picture in fixed 262 by 205 coordinates, in layers: a pale shape at the back, then the
 * telephone with its receiver sign, three sound arcs and the person on top. SVG paints later
 * elements over earlier ones, so the order of the children matters. The caller's props are spread
 * last on the root and can replace the view box, the scaling or `aria-hidden`.
 */
import Svg, { Circle, Path, Rect, type SvgProps } from 'react-native-svg';
import { theme } from '@/core/theme';
import { Person } from './Person';

/**
 * Read once when the module loads, so the picture keeps these colours even if `theme.colors` is
 * replaced later.
 */
const { dark, lightPrimary, primary, secondary, white } = theme.colors;

/** A telephone reaches somebody with a headset, for a light ground. */
export const InitiatingCallPicture = (props: SvgProps) => (
  <Svg viewBox="0 0 262 205" preserveAspectRatio="xMidYMid slice" aria-hidden {...props}>
    <Path
      d="M22 110c-4-50 40-88 102-90s114 30 116 82s-46 84-112 84S26 160 22 110z"
      fill={lightPrimary}
    />
    <Rect x={42} y={46} width={66} height={120} rx={13} fill={primary} />
    <Rect x={49} y={57} width={52} height={92} rx={5} fill={white} />
    <Circle cx={75} cy={158} r={4} fill={white} />
    <Circle cx={75} cy={103} r={19} fill={secondary} />
    <Path
      d="M68 93c2-2 4-1 5 1l2 4c1 1 0 3-1 4c1 3 3 5 6 6c1-1 3-2 4-1l4 2c2 1 3 3 1 5c-2 3-5 4-9 2c-7-3-12-8-14-14c-1-4 0-7 2-9z"
      fill={white}
    />
    {[12, 22, 32].map((r) => (
      <Path
        key={r}
        d={`M${116 + r * 0.45} ${103 - r}a${r * 1.3} ${r * 1.3} 0 0 1 0 ${r * 2}`}
        stroke={secondary}
        strokeWidth={5}
        strokeLinecap="round"
        fill="none"
      />
    ))}
    <Person
      x={192}
      y={114}
      size={1.05}
      skin="#f2c9a5"
      hair={dark}
      clothes={primary}
      headset={secondary}
    />
  </Svg>
);
