import { Dimensions } from 'react-native';

/** The screen that the measures were drawn for. */
const designSize = { width: 350, height: 680 };

/** Beyond a large phone nothing grows: tablets and wide windows show more, not bigger. */
const maxSize = { width: 430, height: 932 };

/** In proportion to the screen's short side. */
export const scale = (size: number) => {
  const { width, height } = Dimensions.get('window');
  return (Math.min(width, height, maxSize.width) / designSize.width) * size;
};

/** In proportion to the screen's long side. */
export const verticalScale = (size: number) => {
  const { width, height } = Dimensions.get('window');
  return (Math.min(Math.max(width, height), maxSize.height) / designSize.height) * size;
};

/** With the short side as well, but only by a share of the difference. */
export const moderateScale = (size: number, factor = 0.5) => size + (scale(size) - size) * factor;

/** Text grows as the room around it does. */
export const responsiveFontSize = (size: number) => moderateScale(size);
