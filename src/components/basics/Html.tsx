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
  /** The style of plain text. Tags and `style` attributes override it. */
  style?: StyleProp<TextStyle>;
  /** The size of text outside of headings. */
  tag?: HeadingTag;
  maxImageWidth?: DimensionValue;
  onLinkPress?: (url: string) => void;
};

const isSafeLink = (url = '') => /^(https?:|mailto:|tel:)/i.test(url.trim());
const isImageUrl = (url = '') => /^(https?:|data:image\/)/i.test(url);

/** Whether a text contains known HTML tags. Other words in angle brackets don't count. */
export const isMarkup = (text: string) =>
  Array.from(text.matchAll(/<\/?([a-z]+[1-6]?)\b[^<>]*>/gi)).some(([, name]) =>
    tags.has(name.toLowerCase()),
  );

/** Parses HTML or plain text. Plain text keeps its line breaks and angle brackets. */
const nodesOf = (text: string) =>
  parseHtml(isMarkup(text) ? text : text.replace(/</g, '&lt;').replace(/\r?\n/g, '<br>'));

/** The text without its tags, in one line. */
export const htmlToText = (html: string | null | undefined): string => {
  const read = (node: Node): string => {
    if (isText(node)) return node.data;
    if (!isElement(node) || hiddenTags.has(node.name)) return '';
    const text = node.children.map(read).join('');
    return node.name === 'br' || isBlock(node) ? ` ${text} ` : text;
  };
  return nodesOf(html ?? '')
    .map(read)
    .join('')
    .replace(/\s+/g, ' ')
    .trim();
};

/**
 * Renders HTML from the server with native views instead of a web view, so that no script can run.
 */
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
          isSafeLink(href) && { role: 'link', onPress: () => onLinkPress(href) })}
      >
        {node.children.map(inline)}
      </NativeText>
    );
  };

  const flow = (children: Node[], inherited: TextStyle, heading = tag): ReactNode[] => {
    const rendered: ReactNode[] = [];
    let line: Node[] = [];
    const endLine = () => {
      if (line.length)
        rendered.push(
          <Text
            key={rendered.length}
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
        rendered.push(
          <View key={rendered.length}>{block(node as Element, inherited, heading)}</View>,
        );
      } else line.push(node);
    endLine();
    return rendered;
  };

  const block = (node: Element, parentStyle: TextStyle, heading?: HeadingTag): ReactNode => {
    const { name, attribs, children } = node;
    const inherited = { ...parentStyle, ...inlineStyles[name], ...readStyle(attribs.style) };
    if (name === 'center') inherited.textAlign = 'center';
    // A link around an image or a paragraph. Links within a line are rendered by `inline`.
    if (name === 'a' && isSafeLink(attribs.href))
      return (
        <PressArea role="link" onPress={() => onLinkPress(attribs.href)}>
          {flow(children, inherited, heading)}
        </PressArea>
      );
    if (name === 'img')
      return isImageUrl(attribs.src) ? (
        <HtmlImage uri={attribs.src} alt={attribs.alt} maxWidth={maxImageWidth} />
      ) : null;
    if (name === 'hr') return <View style={styles.rule} />;
    if (/^h[1-6]$/.test(name))
      return flow(children, { fontFamily: theme.fonts.bold, ...inherited }, name as HeadingTag);
    if (name === 'ul' || name === 'ol') {
      // Align items to the left: centred text would be far from its bullet.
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

type HtmlImageProps = { uri: string; alt?: string; maxWidth: DimensionValue };

/** An image in its original size, or smaller if the width is limited. */
const HtmlImage = ({ uri, alt, maxWidth }: HtmlImageProps) => {
  const [size, setSize] = useState<{ width: number; height: number }>();
  useEffect(() => {
    let isShown = true;
    // Images that can't be loaded stay hidden.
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
      // An empty `alt` marks a decorative image, which screen readers skip.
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
const hiddenTags = new Set(['head', 'iframe', 'object', 'script', 'style', 'template', 'title']);

const isElement = (node: Node): node is Element => 'attribs' in node;
const isText = (node: Node): node is TextNode => 'data' in node;

/** Whether a node starts on a new line: a block element, or one that contains a block element. */
const isBlock = (node: Node): boolean =>
  isElement(node) && (blocks.has(node.name) || node.children.some(isBlock));

/** Parses HTML, and removes hidden elements and spaces at the start of lines. */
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
      if (!isElement(node) || hiddenTags.has(node.name)) return false;
      const isNewLine = node.name === 'br' || isBlock(node);
      isLineStart ||= isNewLine;
      node.children = tidy(node.children);
      isLineStart ||= isNewLine;
      return true;
    });
  return tidy(nodesOf(html));
}

/** The styles of inline tags, such as `<b>`. */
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
  ...hiddenTags,
  ...Object.keys(inlineStyles),
  ...'big body br caption code dir font html label pre small span strike sub sup tfoot'.split(' '),
]);

const alignments = ['left', 'right', 'center', 'justify'] as const;

/** Converts the `style` attribute of an HTML tag. Ignores unsupported properties. */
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
  // Keeps a long word inside of the parent: browsers would widen this view beyond a parent that
  // centres it.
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
