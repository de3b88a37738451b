import { useId } from 'react';
import Svg, { Circle, ClipPath, Defs, G, type SvgProps } from 'react-native-svg';
import { theme } from '@/core/theme';
import { Person } from './Person';

const { dark, lightPrimary, primary, secondary } = theme.colors;

/** The interpreter at the other end of the line, for a light ground. */
export const CallingPersonPicture = (props: SvgProps) => {
  const portrait = useId();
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
        <Person
          x={100}
          y={124}
          size={1.75}
          skin="#f2c9a5"
          hair={dark}
          clothes={primary}
          headset={secondary}
        />
      </G>
    </Svg>
  );
};
