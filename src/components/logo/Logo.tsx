import Constants from 'expo-constants';
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { Config } from '@/core/config';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import type { Logo as LogoPaths } from '../../../editions/settings';
import { G, Path, Svg } from './svg';

type Props = {
  width: number;
  height: number;
  onDark?: boolean;
  /** A single colour that replaces the brand's colours. */
  color?: string;
};

/**
 * The SVG paths of the logo. They are part of the configuration, so that no font or image is
 * loaded.
 */
const logo: LogoPaths = Constants.expoConfig?.extra?.logo;

const mainColor = (onDark?: boolean) => (onDark ? theme.colors.white : theme.colors.primary);

const Sign = ({ onDark, color: singleColor }: Pick<Props, 'onDark' | 'color'>) =>
  logo.sign.map(({ d, tint, line }) => {
    const color = singleColor ?? (tint === 'main' ? mainColor(onDark) : theme.colors.secondary);
    return line ? (
      <Path key={d} d={d} stroke={color} strokeWidth={line} strokeLinecap="round" fill="none" />
    ) : (
      <Path key={d} d={d} fill={color} fillRule="evenodd" />
    );
  });

type DrawingProps = { width: number; height: number; viewBox: string; children: ReactNode };

/** On native, screen readers ignore labels of SVGs: the view around the SVG has the label. */
const Drawing = ({ width, height, viewBox, children }: DrawingProps) => (
  <View accessible role="img" aria-label={Config.APP_NAME} style={{ width, height }}>
    <Svg width={width} height={height} viewBox={viewBox}>
      {children}
    </Svg>
  </View>
);

export const SignLogo = ({ width, height, onDark, color }: Props) => (
  <Drawing width={width} height={height} viewBox="0 0 100 100">
    <Sign onDark={onDark} color={color} />
  </Drawing>
);

/** The sign and the name of the brand. In a wide box, they are side by side. */
export const TextLogo = ({ width, height, onDark }: Props) => {
  const { name } = logo;
  const isWide = width > 2.2 * height;
  const scale = isWide ? 0.8 : 0.5;
  const size = { width: name.width * scale, height: name.height * scale };
  const box = isWide
    ? { width: 112 + size.width, height: 100 }
    : { width: Math.max(100, size.width), height: 108 + size.height };
  const position = isWide
    ? { x: 112, y: (100 - size.height) / 2 }
    : { x: (box.width - size.width) / 2, y: 106 };
  return (
    <Drawing width={width} height={height} viewBox={`0 0 ${box.width} ${box.height}`}>
      <G transform={`translate(${isWide ? 0 : (box.width - 100) / 2})`}>
        <Sign onDark={onDark} />
      </G>
      <Path
        d={name.d}
        transform={`translate(${position.x} ${position.y}) scale(${scale})`}
        fill={mainColor(onDark)}
      />
    </Drawing>
  );
};

const isZeb = Config.ENV === 'ZEBAPP';

/** The full logo of the brand. That of ZEBAPP is only a sign, without a name. */
export const EditionLogo = isZeb ? SignLogo : TextLogo;

type LogoProps = {
  /**
   * "primary": only the brand's sign, for light backgrounds. "light" (the default): the full logo,
   * for the app's dark gradient.
   */
  color?: 'light' | 'primary';
  height?: number;
  width?: number;
};

export const Logo = ({
  color,
  height = isZeb ? 200 : 85,
  width = isZeb ? 200 : 130,
}: LogoProps) => {
  const size = { width: moderateScale(width), height: moderateScale(height) };
  const isOnlySign = color === 'primary';
  const Image = isOnlySign ? SignLogo : EditionLogo;
  // The brand PELMARAPP shows no logo on the dark gradient, but keeps its space.
  const isHidden = !isOnlySign && Config.ENV === 'PELMARAPP';
  return <View style={size}>{!isHidden && <Image {...size} onDark={!isOnlySign} />}</View>;
};
