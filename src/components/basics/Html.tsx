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
import { isBlock, isElement, isText, parseVisible } from './markup';
import type { Element, Node } from './parseHtml';
import { Text } from './Text';

type Props = {
  html: string | null | undefined;
  /** The style of plain text. Tags and `style` attributes override it. */
  style?: StyleProp<TextStyle>;
  tag?: HeadingTag;
  maxImageWidth?: DimensionValue;
  onLinkPress?: (url: string) => void;
};

const isSafeLink = (url = '') => /^(https?:|mailto:|tel:)/i.test(url.trim());
const isImageUrl = (url = '') => /^(https?:|data:image\/)/i.test(url);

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
  const nodes = useMemo(() => parseVisible(html ?? ''), [html]);
  return (
    <View style={styles.page}>
      {renderNodes(nodes, { style, tag, maxImageWidth, onLinkPress, inherited: {} })}
    </View>
  );
};

type Context = Required<Pick<Props, 'maxImageWidth' | 'onLinkPress'>> &
  Pick<Props, 'style' | 'tag'> & {
    /** The styles of the elements around a node. They override `style`. */
    inherited: TextStyle;
  };

/** Renders each block element as a view, and the inline nodes between two blocks as one text. */
const renderNodes = (nodes: Node[], context: Context): ReactNode[] => {
  const { style, tag, inherited, onLinkPress } = context;
  const rendered: ReactNode[] = [];
  let line: Node[] = [];
  const endLine = () => {
    if (line.length)
      rendered.push(
        <Text
          key={rendered.length}
          tag={tag}
          fontSize={inherited.fontSize}
          style={[styles.text, style, inherited]}
        >
          {line.map((node, index) => renderInline(node, index, onLinkPress))}
        </Text>,
      );
    line = [];
  };
  for (const node of nodes)
    if (isBlock(node)) {
      endLine();
      rendered.push(<View key={rendered.length}>{renderBlock(node, context)}</View>);
    } else line.push(node);
  endLine();
  return rendered;
};

const renderInline = (node: Node, key: number, onLinkPress: (url: string) => void): ReactNode => {
  if (isText(node)) return node.data;
  const { name, attribs, children } = node;
  if (name === 'br') return '\n';
  const isLink = name === 'a' && isSafeLink(attribs.href);
  return (
    <NativeText
      key={key}
      style={[tagStyles[name], readStyle(attribs.style)]}
      {...(isLink && { role: 'link', onPress: () => onLinkPress(attribs.href) })}
    >
      {children.map((child, index) => renderInline(child, index, onLinkPress))}
    </NativeText>
  );
};

const renderBlock = ({ name, attribs, children }: Element, parent: Context): ReactNode => {
  const inherited = { ...parent.inherited, ...tagStyles[name], ...readStyle(attribs.style) };
  const context = { ...parent, inherited };
  // A link around an image or a paragraph. `renderInline` renders links within a line.
  if (name === 'a' && isSafeLink(attribs.href))
    return (
      <PressArea role="link" onPress={() => parent.onLinkPress(attribs.href)}>
        {renderNodes(children, context)}
      </PressArea>
    );
  if (name === 'img')
    return isImageUrl(attribs.src) ? (
      <HtmlImage uri={attribs.src} alt={attribs.alt} maxWidth={parent.maxImageWidth} />
    ) : null;
  if (name === 'hr') return <View style={styles.rule} />;
  if (/^h[1-6]$/.test(name))
    return renderNodes(children, {
      ...context,
      tag: name as HeadingTag,
      inherited: { fontFamily: theme.fonts.bold, ...inherited },
    });
  if (name === 'ul' || name === 'ol') {
    // Align items to the left: centred text would be far from its bullet.
    const itemStyle: TextStyle = { ...inherited, textAlign: 'left' };
    const items = children.filter(isElement).filter((child) => child.name === 'li');
    return items.map((item, index) => (
      <View key={index} style={styles.item}>
        <Text tag={parent.tag} style={[styles.text, parent.style, itemStyle]}>
          {name === 'ol' ? `${index + 1}.` : '•'}
        </Text>
        <View style={styles.itemText}>
          {renderNodes(item.children, { ...context, inherited: itemStyle })}
        </View>
      </View>
    ));
  }
  if (name === 'tr')
    return (
      <View style={styles.row}>
        {children.filter(isElement).map((cell, index) => (
          <View key={index} style={styles.cell}>
            {renderBlock(cell, context)}
          </View>
        ))}
      </View>
    );
  return (
    <View style={[name === 'p' && styles.paragraph, name === 'blockquote' && styles.quote]}>
      {renderNodes(children, context)}
    </View>
  );
};

type HtmlImageProps = { uri: string; alt?: string; maxWidth: DimensionValue };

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

const tagStyles: Record<string, TextStyle> = {
  b: { fontFamily: theme.fonts.bold },
  strong: { fontFamily: theme.fonts.bold },
  i: { fontStyle: 'italic' },
  em: { fontStyle: 'italic' },
  u: { textDecorationLine: 'underline' },
  s: { textDecorationLine: 'line-through' },
  del: { textDecorationLine: 'line-through' },
  a: { color: theme.colors.primary, textDecorationLine: 'underline' },
  center: { textAlign: 'center' },
};

const alignments = ['left', 'right', 'center', 'justify'] as const;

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
  // Limit the width: in browsers, a long word could make this view wider than a parent that centres
  // its children.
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
