import { useEffect, useMemo, useState, type ReactNode } from 'react';
import {
  Image,
  StyleSheet,
  Text as NativeText,
  View,
  type DimensionValue,
  type StyleProp,
  type TextStyle,
} from 'react-native';
import { theme, type HeadingTag } from '@/core/theme';
import { get } from '@/i18n';
import { openLink } from '@/platform/links';
import { PressArea } from './PressArea';
import { parseHtml, type Element, type Node, type TextNode } from './parseHtml';
import { Text } from './Text';

type Props = {
  html: string | null | undefined;
  /** The look of plain text; tags and the text's own styles come on top. */
  style?: StyleProp<TextStyle>;
  /** The size of plain text. */
  tag?: HeadingTag;
  maxImageWidth?: DimensionValue;
  onLinkPress?: (address: string) => void;
};

const isSafe = (address = '') => /^(https?:|mailto:|tel:)/i.test(address.trim());
const isPicture = (address = '') => /^(https?:|data:image\/)/i.test(address);

/** Whether a text is written with tags. What somebody puts between angle brackets is none. */
export const isMarkup = (text: string) =>
  Array.from(text.matchAll(/<\/?([a-z]+[1-6]?)\b[^<>]*>/gi)).some(([, name]) =>
    tags.has(name.toLowerCase()),
  );

/** What was typed without any tag keeps its lines. */
const nodesOf = (text: string) =>
  parseHtml(isMarkup(text) ? text : text.replace(/</g, '&lt;').replace(/\r?\n/g, '<br>'));

/** The words of a text with tags, in one line. */
export const htmlToText = (html: string | null | undefined): string => {
  const read = (node: Node): string => {
    if (isText(node)) return node.data;
    if (!isElement(node) || unseen.has(node.name)) return '';
    const words = node.children.map(read).join('');
    return node.name === 'br' || isBlock(node) ? ` ${words} ` : words;
  };
  return nodesOf(html ?? '')
    .map(read)
    .join('')
    .replace(/\s+/g, ' ')
    .trim();
};

/** Formatted text that the agency wrote, drawn by the phone itself: nothing in it can run. */
export const Html = ({
  html,
  style,
  tag,
  maxImageWidth = '100%',
  onLinkPress = openLink,
}: Props) => {
  const nodes = useMemo(() => parse(html ?? ''), [html]);

  const inline = (node: Node, key: number): ReactNode => {
    if (isText(node)) return node.data;
    if (!isElement(node)) return null;
    if (node.name === 'br') return '\n';
    const { href } = node.attribs;
    return (
      <NativeText
        key={key}
        style={[inlineStyles[node.name], readStyle(node.attribs.style)]}
        {...(node.name === 'a' &&
          isSafe(href) && { role: 'link', onPress: () => onLinkPress(href) })}
      >
        {node.children.map(inline)}
      </NativeText>
    );
  };

  const flow = (children: Node[], inherited: TextStyle, heading = tag): ReactNode[] => {
    const drawn: ReactNode[] = [];
    let line: Node[] = [];
    const endLine = () => {
      if (line.length)
        drawn.push(
          <Text
            key={drawn.length}
            tag={heading}
            fontSize={inherited.fontSize}
            style={[styles.text, style, inherited]}
          >
            {line.map(inline)}
          </Text>,
        );
      line = [];
    };
    for (const node of children)
      if (isBlock(node)) {
        endLine();
        drawn.push(<View key={drawn.length}>{block(node as Element, inherited, heading)}</View>);
      } else line.push(node);
    endLine();
    return drawn;
  };

  const block = (node: Element, above: TextStyle, heading?: HeadingTag): ReactNode => {
    const { name, attribs, children } = node;
    const inherited = { ...above, ...inlineStyles[name], ...readStyle(attribs.style) };
    if (name === 'center') inherited.textAlign = 'center';
    // A link around a picture or a paragraph. Links between words are drawn by `inline`.
    if (name === 'a' && isSafe(attribs.href))
      return (
        <PressArea role="link" onPress={() => onLinkPress(attribs.href)}>
          {flow(children, inherited, heading)}
        </PressArea>
      );
    if (name === 'img')
      return isPicture(attribs.src) ? (
        <Picture uri={attribs.src} alt={attribs.alt} maxWidth={maxImageWidth} />
      ) : null;
    if (name === 'hr') return <View style={styles.rule} />;
    if (/^h[1-6]$/.test(name))
      return flow(children, { fontFamily: theme.fonts.bold, ...inherited }, name as HeadingTag);
    if (name === 'ul' || name === 'ol') {
      // Centred text would stand apart from its bullet.
      const listed: TextStyle = { ...inherited, textAlign: 'left' };
      return children
        .filter((child) => isElement(child) && child.name === 'li')
        .map((item, index) => (
          <View key={index} style={styles.item}>
            <Text tag={heading} style={[styles.text, style, listed]}>
              {name === 'ol' ? `${index + 1}.` : '•'}
            </Text>
            <View style={styles.itemText}>{flow((item as Element).children, listed, heading)}</View>
          </View>
        ));
    }
    if (name === 'tr')
      return (
        <View style={styles.row}>
          {children.filter(isElement).map((cell, index) => (
            <View key={index} style={styles.cell}>
              {block(cell, inherited, heading)}
            </View>
          ))}
        </View>
      );
    return (
      <View style={[name === 'p' && styles.paragraph, name === 'blockquote' && styles.quote]}>
        {flow(children, inherited, heading)}
      </View>
    );
  };

  return <View style={styles.page}>{flow(nodes, {})}</View>;
};

type PictureProps = { uri: string; alt?: string; maxWidth: DimensionValue };

/** A picture as large as it is, or as its room allows. */
const Picture = ({ uri, alt, maxWidth }: PictureProps) => {
  const [size, setSize] = useState<{ width: number; height: number }>();
  useEffect(() => {
    let isShown = true;
    // One that can't be loaded takes no room.
    Image.getSize(
      uri,
      (width, height) => isShown && setSize({ width, height }),
      () => {},
    );
    return () => {
      isShown = false;
    };
  }, [uri]);
  return size ? (
    <Image
      source={{ uri }}
      // One that says of itself that it is a mere ornament has an empty name.
      accessible={alt !== ''}
      aria-label={alt ?? get('IMAGE')}
      style={{ width: size.width, maxWidth, aspectRatio: size.width / size.height }}
    />
  ) : null;
};

const blocks = new Set(
  'address article blockquote center div dl dd dt figure footer h1 h2 h3 h4 h5 h6 header hr img li main ol p pre section table tbody td th thead tr ul'.split(
    ' ',
  ),
);
const unseen = new Set(['head', 'iframe', 'object', 'script', 'style', 'template', 'title']);

const isElement = (node: Node): node is Element => 'attribs' in node;
const isText = (node: Node): node is TextNode => 'data' in node;

/** Whether a node stands on lines of its own. */
const isBlock = (node: Node): boolean =>
  isElement(node) && (blocks.has(node.name) || node.children.some(isBlock));

/** Parses a text with tags, without what is never shown and without blanks at the start of lines. */
function parse(html: string): Node[] {
  let isLineStart = true;
  const tidy = (nodes: Node[]): Node[] =>
    nodes.filter((node) => {
      if (isText(node)) {
        const text = node.data.replace(/\s+/g, ' ');
        node.data = isLineStart ? text.trimStart() : text;
        if (node.data) isLineStart = node.data.endsWith(' ');
        return node.data;
      }
      if (!isElement(node) || unseen.has(node.name)) return false;
      const breaks = node.name === 'br' || isBlock(node);
      isLineStart ||= breaks;
      node.children = tidy(node.children);
      isLineStart ||= breaks;
      return true;
    });
  return tidy(nodesOf(html));
}

/** How the tags inside a line look. */
const inlineStyles: Record<string, TextStyle> = {
  b: { fontFamily: theme.fonts.bold },
  strong: { fontFamily: theme.fonts.bold },
  i: { fontStyle: 'italic' },
  em: { fontStyle: 'italic' },
  u: { textDecorationLine: 'underline' },
  s: { textDecorationLine: 'line-through' },
  del: { textDecorationLine: 'line-through' },
  a: { color: theme.colors.primary, textDecorationLine: 'underline' },
};

const tags = new Set([
  ...blocks,
  ...unseen,
  ...Object.keys(inlineStyles),
  ...'big body br caption code dir font html label pre small span strike sub sup tfoot'.split(' '),
]);

const alignments = ['left', 'right', 'center', 'justify'] as const;

/** What of a `style` attribute concerns a text. */
const readStyle = (attribute = ''): TextStyle => {
  const rules: Record<string, string> = Object.fromEntries(
    attribute.split(';').map((rule) => {
      const [name, ...value] = rule.split(':');
      return [name.trim().toLowerCase(), value.join(':').trim()];
    }),
  );
  const size = /^([\d.]+)px$/.exec(rules['font-size'] ?? '');
  const align = alignments.find((each) => each === rules['text-align']);
  const isBold = /^(bold|[6-9]00)$/.test(rules['font-weight'] ?? '');
  return {
    ...(size && { fontSize: Number(size[1]) }),
    ...(align && { textAlign: align }),
    ...(isBold && { fontFamily: theme.fonts.bold }),
    ...(/^(#[\da-f]{3,8}|[a-z]+|rgba?\([\d., %]+\))$/i.test(rules.color ?? '') && {
      color: rules.color,
    }),
  };
};

const styles = StyleSheet.create({
  // In browsers a long word would otherwise widen a box that centres it.
  page: { maxWidth: '100%' },
  text: { fontFamily: theme.fonts.regular, color: theme.textColor.dark },
  paragraph: { marginVertical: 4 },
  quote: { borderLeftWidth: 3, borderLeftColor: theme.borderColors.dark, paddingLeft: 10 },
  rule: { height: 1, marginVertical: 8, backgroundColor: theme.borderColors.dark },
  item: { flexDirection: 'row', gap: 8, marginVertical: 2 },
  itemText: { flex: 1 },
  row: { flexDirection: 'row' },
  cell: { flex: 1, padding: 4 },
});
