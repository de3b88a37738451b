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
  /** The heading whose size the text has in the user's size class; "h4" when left out. */
  tag?: HeadingTag;
  /** A size of its own, whatever the tag and the size class. A size inside `style` has no effect. */
  fontSize?: number;
};

/** Every text of the app, so that one setting enlarges them all. */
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

/** The six text sizes of the user's size class; whoever uses them is drawn anew when it changes. */
export const useFontSizes = () => {
  useSelector((state: { app: { fontClass?: number } }) => state.app.fontClass);
  return fontSizes();
};

/** The size of what is typed into a field. */
export const useInputFontSize = () => Math.max(useFontSizes().h4, minInputFontSize);

/** With the largest letters, what otherwise stands side by side stands one under the other. */
export const useIsLargeText = () => useFontSizes().h4 > 16;

/** Whether few lines fit on the screen, as on a phone on its side: bars then say only what they must. */
export const useIsShortScreen = () => useWindowDimensions().height < useFontSizes().h4 * 40;

/** How wide a word is, in its size. Measured on the long ones of all languages: none is wider. */
const widths = {
  regular: (word: string) => 0.42 * word.length + 1.6,
  bold: (word: string) => 0.52 * word.length + 0.9,
};

/** The room that the longest word of a label needs, as a multiple of its size. */
export const longestWordWidth = (label: string, weight: keyof typeof widths = 'regular') =>
  Math.max(...label.split(/[\s-]+/).map(widths[weight]));

/** The size of a text that has one line: as the user has it, but never so large that its end is cut off. */
export const fontSizeForLine = (text: string, size: number, room: number) =>
  Math.min(size, room / (0.52 * text.length));

/** A label's size: as the user has it, but never so large that a word breaks in its room. */
export const fontSizeForLabel = (
  label: string,
  size: number,
  room: number,
  weight?: keyof typeof widths,
) => Math.min(size, room / longestWordWidth(label, weight));

const styles = StyleSheet.create({
  // In browsers a long word would otherwise run out of a box that centres it.
  text: { maxWidth: '100%', fontFamily: theme.fonts.regular },
});
