import { useId } from 'react';
import Svg, { Circle, ClipPath, Defs, G, Path, type SvgProps } from 'react-native-svg';
import { theme } from '@/core/theme';
import { Person } from './Person';

const { dark, lightPrimary, primary, secondary, white } = theme.colors;

/** One of several people comes into focus, for a light ground. */
export const FindingInterpreterPicture = (props: SvgProps) => {
  const lens = useId();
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
        <Person x={58} y={112} size={0.8} skin={white} hair={primary} clothes={primary} />
        <Person x={204} y={112} size={0.8} skin={white} hair={primary} clothes={primary} />
      </G>
      <Path d="M164 130l34 36" stroke={secondary} strokeWidth={15} strokeLinecap="round" />
      <Circle cx={126} cy={92} r={52} fill={white} />
      <G clipPath={`url(#${lens})`}>
        <Person x={126} y={104} size={1.1} skin="#f2c9a5" hair={dark} clothes={primary} />
      </G>
      <Circle cx={126} cy={92} r={52} fill="none" stroke={primary} strokeWidth={7} />
    </Svg>
  );
};
