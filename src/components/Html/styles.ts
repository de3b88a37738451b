/*
 * Gives the text styles for HTML: a fixed table for tags inside a line, and a reader for the
 * `style` attribute. The reader splits the attribute into rules and takes over only values it
 * recognises.
 */
import type { TextStyle } from 'react-native';
import { theme } from '@/core/theme';

/** How the tags inside a line look. */
export const inlineStyles: Record<string, TextStyle> = {
  b: { fontFamily: theme.fonts.bold },
  strong: { fontFamily: theme.fonts.bold },
  i: { fontStyle: 'italic' },
  em: { fontStyle: 'italic' },
  u: { textDecorationLine: 'underline' },
  s: { textDecorationLine: 'line-through' },
  del: { textDecorationLine: 'line-through' },
  a: { color: theme.colors.primary, textDecorationLine: 'underline' },
};

const alignments = ['left', 'right', 'center', 'justify'] as const;

/** What of a `style` attribute concerns a text. */
export const readStyle = (attribute = ''): TextStyle => {
  // "Color: red" becomes color and "red". Values keep their case and any further colons, and of a
  // repeated rule the last one counts.
  const rules: Record<string, string> = Object.fromEntries(
    attribute.split(';').map((rule) => {
      const [name, ...value] = rule.split(':');
      return [name.trim().toLowerCase(), value.join(':').trim()];
    }),
  );
  const size = /^([\d.]+)px$/.exec(rules['font-size'] ?? '');
  const align = alignments.find((each) => each === rules['text-align']);
  // Matches "bold" and 600 to 900, which choose the bold font family instead of a weight.
  const isBold = /^(bold|[6-9]00)$/.test(rules['font-weight'] ?? '');
  // What didn't match spreads to nothing, so its key is absent and can't override an inherited
  // style.
  return {
    ...(size && { fontSize: Number(size[1]) }),
    ...(align && { textAlign: align }),
    ...(isBold && { fontFamily: theme.fonts.bold }),
    ...(/^(#[\da-f]{3,8}|[a-z]+|rgba?\([\d., %]+\))$/i.test(rules.color ?? '') && {
      color: rules.color,
    }),
  };
};
