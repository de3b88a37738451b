import { View } from 'react-native';
import { Config } from '@/core/config';
import { isListedEdition } from '@/core/isListedEdition';
import { moderateScale } from '@/core/scaling';
import { IconLogo, TextLogo } from './logos';

const isListed = isListedEdition();

/** What stands on the gradient. The place stays empty in editions that have nothing for it. */
const logos: Record<string, typeof TextLogo> = {
  OLVENAPP: TextLogo,
  QMAPP: TextLogo,
  ZEBAPP: IconLogo,
};

type Props = {
  /** "primary" is the sign for light grounds; otherwise the logo stands on the app's gradient. */
  color?: 'light' | 'primary';
  height?: number;
  width?: number;
};

/** The logo of the edition, as large as its box allows. */
export const Logo = ({
  color,
  height = isListed ? 85 : 200,
  width = isListed ? 130 : 200,
}: Props) => {
  const size = { width: moderateScale(width), height: moderateScale(height) };
  const Picture = color === 'primary' ? IconLogo : logos[Config.ENV ?? ''];
  return <View style={size}>{Picture && <Picture {...size} onDark={color !== 'primary'} />}</View>;
};
