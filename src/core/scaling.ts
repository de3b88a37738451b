import { Dimensions } from 'react-native';

// The phone that the measures were drawn for. Larger windows than `calm` gain room, not size.
const guideline = { width: 350, height: 680 };
const calm = { width: 430, height: 900 };

const windowSize = () => {
  const { width, height } = Dimensions.get('window');
  return {
    width: Math.min(width, height, calm.width),
    height: Math.min(Math.max(width, height), calm.height),
  };
};

/** A length that grows with the window's width. */
export const scale = (length: number) => (length * windowSize().width) / guideline.width;

/** A length that grows with the window's height. */
export const verticalScale = (length: number) => (length * windowSize().height) / guideline.height;

/** A length that grows half as much as the window does: what is called "scaled" all over the app. */
export const moderateScale = (length: number, factor = 0.5) =>
  length + (scale(length) - length) * factor;

/** The size that a text of the theme has on this screen. */
export const responsiveFontSize = (size: number) => Math.round(verticalScale(size));
