import type { Ref } from 'react';
import {
  StyleSheet,
  Text as NativeText,
  useWindowDimensions,
  type HostInstance,
  type TextProps as NativeTextProps,
} from 'react-native';
import { useSelector } from 'react-redux';
import { fontSizes, type HeadingTag, theme } from '@/core/theme';
import { minInputFontSize } from '@/platform/device';

export type TextProps = NativeTextProps & {
  ref?: Ref<HostInstance>;
  /** Sets the font size, scaled by the text size that the user has chosen. "h4" by default. */
  tag?: HeadingTag;
  /** A fixed font size instead of `tag`. A font size in `style` has no effect. */
  fontSize?: number;
};

/**
 * Use this component for every text, so that the text size chosen by the user applies everywhere.
 */
export const Text = ({
  tag = 'h4',
  fontSize,
  style,
  numberOfLines = 0,
  ellipsizeMode = 'head',
  ...others
}: TextProps) => {
  const sizes = useFontSizes();
  const size = fontSize || (sizes[tag] ?? sizes.h4);
  return (
    <NativeText
      {...others}
      numberOfLines={numberOfLines}
      ellipsizeMode={ellipsizeMode}
      style={[styles.text, style, { fontSize: size }]}
    />
  );
};

export const useFontSizes = () => {
  useSelector((state: { app: { fontClass?: number } }) => state.app.fontClass);
  return fontSizes();
};

export const useInputFontSize = () => Math.max(useFontSizes().h4, minInputFontSize);

/** Whether the text is so large that elements should be stacked instead of placed side by side. */
export const useIsLargeText = () => useFontSizes().h4 > 16;

/** True on a phone in landscape, for example: only a few lines of text fit on the screen. */
export const useIsShortScreen = () => useWindowDimensions().height < useFontSizes().h4 * 40;

/**
 * Estimates the width of a word, as a multiple of the font size. The estimates are upper limits,
 * measured with the longest words of all languages.
 */
const wordWidths = {
  regular: (word: string) => 0.42 * word.length + 1.6,
  bold: (word: string) => 0.52 * word.length + 0.9,
};

export const longestWordWidth = (label: string, weight: keyof typeof wordWidths = 'regular') =>
  Math.max(...label.split(/[\s-]+/).map(wordWidths[weight]));

/** Returns `size`, or a smaller font size if the text wouldn't fit on one line. */
export const fontSizeForLine = (text: string, size: number, width: number) =>
  Math.min(size, width / (0.52 * text.length));

/**
 * Returns `size`, or a smaller font size if the longest word of the label wouldn't fit on one line.
 */
export const fontSizeForLabel = (
  label: string,
  size: number,
  width: number,
  weight?: keyof typeof wordWidths,
) => Math.min(size, width / longestWordWidth(label, weight));

const styles = StyleSheet.create({
  // Limit the width: in browsers, a long word would overflow a parent that centres the text.
  text: { maxWidth: '100%', fontFamily: theme.fonts.regular },
});
