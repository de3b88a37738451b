import Constants from 'expo-constants';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Config } from '@/core/config';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import type { Logo as Drawn } from '../../../editions/settings';
import { G, Path, Svg } from './svg';

type Props = {
  width: number;
  height: number;
  /** Drawn for a dark ground; otherwise for a light one. */
  onDark?: boolean;
  /** One colour for the whole sign instead of the edition's. */
  color?: string;
};

/** Drawn at once: a logo waits for no font and no file. */
const drawn: Drawn = Constants.expoConfig?.extra?.logo;

const mainColor = (onDark?: boolean) => (onDark ? theme.colors.white : theme.colors.primary);

const Mark = ({ onDark, color: only }: Pick<Props, 'onDark' | 'color'>) =>
  drawn.sign.map(({ d, tint, line }) => {
    const color = only ?? (tint === 'main' ? mainColor(onDark) : theme.colors.secondary);
    return line ? (
      <Path key={d} d={d} stroke={color} strokeWidth={line} strokeLinecap="round" fill="none" />
    ) : (
      <Path key={d} d={d} fill={color} fillRule="evenodd" />
    );
  });

type DrawingProps = { width: number; height: number; viewBox: string; children: ReactNode };

/** Phones read no labels of drawings, so the view around it says whose logo it is. */
const Drawing = ({ width, height, viewBox, children }: DrawingProps) => (
  <View accessible role="img" aria-label={Config.APP_NAME} style={{ width, height }}>
    <Svg width={width} height={height} viewBox={viewBox}>
      {children}
    </Svg>
  </View>
);

/** The sign of the edition alone. */
export const IconLogo = ({ width, height, onDark, color }: Props) => (
  <Drawing width={width} height={height} viewBox="0 0 100 100">
    <Mark onDark={onDark} color={color} />
  </Drawing>
);

/** The sign with the edition's name: beside it in a wide box, under it in any other. */
export const TextLogo = ({ width, height, onDark }: Props) => {
  const { name } = drawn;
  const isWide = width > 2.2 * height;
  const scale = isWide ? 0.8 : 0.5;
  const size = { width: name.width * scale, height: name.height * scale };
  const box = isWide
    ? { width: 112 + size.width, height: 100 }
    : { width: Math.max(100, size.width), height: 108 + size.height };
  const place = isWide
    ? { x: 112, y: (100 - size.height) / 2 }
    : { x: (box.width - size.width) / 2, y: 106 };
  return (
    <Drawing width={width} height={height} viewBox={`0 0 ${box.width} ${box.height}`}>
      <G transform={`translate(${isWide ? 0 : (box.width - 100) / 2})`}>
        <Mark onDark={onDark} />
      </G>
      <Path
        d={name.d}
        transform={`translate(${place.x} ${place.y}) scale(${scale})`}
        fill={mainColor(onDark)}
      />
    </Drawing>
  );
};

const isZeb = Config.ENV === 'ZEBAPP';

/** What stands for the edition where there is room. */
export const EditionLogo = isZeb ? IconLogo : TextLogo;

type LogoProps = {
  /** "primary" is the sign for light grounds; otherwise the logo stands on the app's gradient. */
  color?: 'light' | 'primary';
  height?: number;
  width?: number;
};

/** The logo of the edition, as large as its box allows. */
export const Logo = ({
  color,
  height = isZeb ? 200 : 85,
  width = isZeb ? 200 : 130,
}: LogoProps) => {
  const size = { width: moderateScale(width), height: moderateScale(height) };
  const isSign = color === 'primary';
  const Picture = isSign ? IconLogo : EditionLogo;
  // In one edition the place on the gradient stays empty.
  const isEmpty = !isSign && Config.ENV === 'PELMARAPP';
  return <View style={size}>{!isEmpty && <Picture {...size} onDark={!isSign} />}</View>;
};
