import Svg, { Circle, Path, Rect, type SvgProps } from 'react-native-svg';
import { theme } from '@/core/theme';

const { lightPrimary, primary, secondary, white } = theme.colors;

/** A calendar sheet that has just been ticked, for a light ground. */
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
