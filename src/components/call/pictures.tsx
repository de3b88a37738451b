/*
 * Draws the pictures of the waiting steps and the call as vector graphics, mostly in the colours
 * of the theme. Each has a fixed coordinate system in its `viewBox`, and the caller's props are
 * spread last, so they set the size and can override the defaults. Three of the four pictures
 * place the same `Person` at their own position and scale. Elements are painted in the order in
 * which they stand, so moving one can hide another.
 */
import { useId } from 'react';
import Svg, { Circle, ClipPath, Defs, G, Path, Rect, type SvgProps } from 'react-native-svg';
import { theme } from '@/core/theme';

const { dark, lightPrimary, primary, secondary, white } = theme.colors;

/**
 * The sheet reaches from x = 76 to 186, and the two rings at 104 and 158 are each 28 away from an
 * edge. The rows start at x = 94 and take their length from the list by index: the first ends at
 * 94 + 74 = 168, still inside the sheet.
 */
export const ConfirmingBookingPicture = (props: SvgProps) => (
  <Svg viewBox="0 0 262 205" preserveAspectRatio="xMidYMid slice" aria-hidden {...props}>
    <Path
      d="M38 118c-14-50 26-98 86-100s112 26 114 84s-40 88-98 88S50 164 38 118z"
      fill={lightPrimary}
    />
    <Rect
      x={76}
      y={44}
      width={110}
      height={122}
      rx={12}
      fill={white}
      stroke={primary}
      strokeWidth={5}
    />
    <Path d="M76 78V56a12 12 0 0 1 12-12h86a12 12 0 0 1 12 12v22z" fill={primary} />
    {[104, 158].map((x) => (
      <Path key={x} d={`M${x} 34v20`} stroke={secondary} strokeWidth={7} strokeLinecap="round" />
    ))}
    {[98, 120, 142].map((y, row) => (
      <Path
        key={y}
        d={`M94 ${y}h${[74, 58, 34][row]}`}
        stroke={lightPrimary}
        strokeWidth={9}
        strokeLinecap="round"
      />
    ))}
    <Circle cx={180} cy={150} r={27} fill={secondary} stroke={white} strokeWidth={5} />
    <Path
      d="M168 151l9 9l16-18"
      stroke={white}
      strokeWidth={6}
      strokeLinecap="round"
      strokeLinejoin="round"
      fill="none"
    />
  </Svg>
);

export const FindingInterpreterPicture = (props: SvgProps) => {
  // A clip path is found by its id, on the web in the whole page. With a fixed id, two pictures at
  // once could use each other's path.
  const lens = useId();
  // The white glass comes after the handle and covers its round end, and the ring comes last to
  // cover the edge of the clipped person. The clip has the same centre and radius as the glass. It
  // is needed because the person reaches down to about y = 151, while the glass ends at 92 + 52 =
  // 144.
  return (
    <Svg viewBox="0 0 262 205" preserveAspectRatio="xMidYMid slice" aria-hidden {...props}>
      <Defs>
        <ClipPath id={lens}>
          <Circle cx={126} cy={92} r={52} />
        </ClipPath>
      </Defs>
      <Path
        d="M24 104c0-52 44-84 106-84s108 34 108 82s-46 82-110 82S24 156 24 104z"
        fill={lightPrimary}
      />
      <G opacity={0.45}>
        <Person x={58} y={112} scale={0.8} skin={white} hair={primary} />
        <Person x={204} y={112} scale={0.8} skin={white} hair={primary} />
      </G>
      <Path d="M164 130l34 36" stroke={secondary} strokeWidth={15} strokeLinecap="round" />
      <Circle cx={126} cy={92} r={52} fill={white} />
      <G clipPath={`url(#${lens})`}>
        <Person x={126} y={104} scale={1.1} skin="#f2c9a5" hair={dark} />
      </G>
      <Circle cx={126} cy={92} r={52} fill="none" stroke={primary} strokeWidth={7} />
    </Svg>
  );
};

/**
 * The three sound waves are centred on y = 103, like the round button on the phone. For r = 12 the
 * arc starts at x = 121.4, y = 91 and ends 24 lower, at 115. Its radius of 1.3 r is larger than
 * half that height, which gives a flat curve instead of a half circle.
 */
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
    <Person x={192} y={114} scale={1.05} skin="#f2c9a5" hair={dark} headset={secondary} />
  </Svg>
);

export const CallingPersonPicture = (props: SvgProps) => {
  const portrait = useId();
  // At this scale the body ends at about y = 199, but the inner circle ends at 184. The clip path
  // cuts off the rest, so the shoulders fill the circle up to its edge.
  return (
    <Svg viewBox="0 0 200 200" aria-hidden {...props}>
      <Defs>
        <ClipPath id={portrait}>
          <Circle cx={100} cy={100} r={84} />
        </ClipPath>
      </Defs>
      <Circle cx={100} cy={100} r={98} fill={lightPrimary} opacity={0.5} />
      <Circle cx={100} cy={100} r={84} fill={lightPrimary} />
      <G clipPath={`url(#${portrait})`}>
        <Person x={100} y={124} scale={1.75} skin="#f2c9a5" hair={dark} headset={secondary} />
      </G>
    </Svg>
  );
};

type Props = {
  /** The position of the person's chin in the picture. */
  x: number;
  y: number;
  /**
   * Scales around the chin, so that point stays at `x`, `y` whatever the size.
   */
  scale?: number;
  skin: string;
  hair: string;
  /** The colour of the headset. By default, the person has no headset. */
  headset?: string;
};

/**
 * The shapes are drawn around the chin as the origin, which is why the circle of the head needs no
 * `cx`. The translation stands before the scale, so `x` and `y` stay in units of the picture. With
 * x = 192 and a scale of 1.05, the shoulders, 40 to each side, reach from 150 to 234. The headset
 * comes last because it lies over the hair and the face.
 */
const Person = ({ x, y, scale = 1, skin, hair, headset }: Props) => (
  <G transform={`translate(${x} ${y}) scale(${scale})`}>
    <Path
      d="M-40 37v-6a30 30 0 0 1 30-30h20a30 30 0 0 1 30 30v6a6 6 0 0 1-6 6h-68a6 6 0 0 1-6-6z"
      fill={primary}
    />
    <Path d="M-8-10h16v11a8 8 0 0 1-16 0z" fill={skin} />
    <Circle cy={-22} r={18} fill={skin} />
    <Path
      d="M-19-20c-3-16 6-26 19-26s22 10 19 26c-4-2-6-6-7-11c-9 4-18 4-25 1c-1 5-3 8-6 10z"
      fill={hair}
    />
    {headset && (
      <G>
        <Path d="M-21-20a21 24 0 0 1 42 0" stroke={headset} strokeWidth={4} fill="none" />
        <Path d="M-25-25h7v15h-4a3 3 0 0 1-3-3zM25-25h-7v15h4a3 3 0 0 0 3-3z" fill={headset} />
        <Path
          d="M21-11c0 8-6 11-14 11"
          stroke={headset}
          strokeWidth={3}
          strokeLinecap="round"
          fill="none"
        />
        <Circle cx={6} r={3} fill={headset} />
      </G>
    )}
  </G>
);
