import { StyleSheet, Text as NativeText, type TextProps as NativeTextProps } from 'react-native';
import { theme, type HeadingTag } from '@/core/theme';
import { useFontSizes } from './useFontSizes';

export type TextProps = NativeTextProps & {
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

const styles = StyleSheet.create({
  // In browsers a long word would otherwise run out of a box that centres it.
  text: { maxWidth: '100%', fontFamily: theme.fonts.regular },
});
