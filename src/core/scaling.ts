import { Dimensions } from 'react-native';

/** The screen size that the layouts were designed for. */
const designSize = { width: 350, height: 680 };

/**
 * Sizes don't grow beyond this screen size: on larger screens, such as tablets, more content fits
 * instead.
 */
const maxSize = { width: 430, height: 932 };

/** Scales a size by the short side of the screen. */
export const scale = (size: number) => {
  const { width, height } = Dimensions.get('window');
  return (Math.min(width, height, maxSize.width) / designSize.width) * size;
};

/** Scales a size by the long side of the screen. */
export const verticalScale = (size: number) => {
  const { width, height } = Dimensions.get('window');
  return (Math.min(Math.max(width, height), maxSize.height) / designSize.height) * size;
};

/** Like `scale`, but changes the size less: by default, half as much. */
export const moderateScale = (size: number, factor = 0.5) => size + (scale(size) - size) * factor;

export const responsiveFontSize = (size: number) => moderateScale(size);
