import { Circle, G, Path } from 'react-native-svg';

type Props = {
  /** Where the chin meets the collar. */
  x: number;
  y: number;
  /** 1 draws a head that is 36 wide. */
  size?: number;
  skin: string;
  hair: string;
  clothes: string;
  /** The colour of a headset, for somebody who is on the telephone. */
  headset?: string;
};

/** Somebody from the chest up. */
export const Person = ({ x, y, size = 1, skin, hair, clothes, headset }: Props) => (
  <G transform={`translate(${x} ${y}) scale(${size})`}>
    <Path
      d="M-40 37v-6a30 30 0 0 1 30-30h20a30 30 0 0 1 30 30v6a6 6 0 0 1-6 6h-68a6 6 0 0 1-6-6z"
      fill={clothes}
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
