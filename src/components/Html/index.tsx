import { parseDocument } from 'htmlparser2';
import { useMemo, type ReactNode } from 'react';
import {
  StyleSheet,
  Text as NativeText,
  View,
  type DimensionValue,
  type StyleProp,
  type TextStyle,
} from 'react-native';
import { theme, type HeadingTag } from '@/core/theme';
import { openLink } from '@/platform/links';
import { Text } from '../Text';
import { Picture } from './Picture';
import { inlineStyles, readStyle } from './styles';

type Node = ReturnType<typeof parseDocument>['children'][number];
type Element = Extract<Node, { attribs: object }>;

type Props = {
  html: string;
  /** The look of plain text; tags and the text's own styles come on top. */
  style?: StyleProp<TextStyle>;
  /** The size of plain text. */
  tag?: HeadingTag;
  maxImageWidth?: DimensionValue;
  onLinkPress?: (address: string) => void;
};

const blocks = new Set(
  'address article blockquote center div dl dd dt figure footer h1 h2 h3 h4 h5 h6 header hr img li main ol p pre section table tbody td th thead tr ul'.split(
    ' ',
  ),
);
const unseen = new Set(['head', 'iframe', 'object', 'script', 'style', 'template', 'title']);

const isElement = (node: Node): node is Element => 'attribs' in node;
const isSafe = (address = '') => /^(https?:|mailto:|tel:)/i.test(address.trim());
const isPicture = (address = '') => /^(https?:|data:image\/)/i.test(address);

/** Formatted text that the agency wrote, drawn by the phone itself: nothing in it can run. */
export const Html = ({
  html,
  style,
  tag,
  maxImageWidth = '100%',
  onLinkPress = openLink,
}: Props) => {
  const nodes = useMemo(() => parseDocument(html).children, [html]);

  const inline = (node: Node, key: number): ReactNode => {
    if (node.type === 'text') return (node as { data: string }).data.replace(/\s+/g, ' ');
    if (!isElement(node) || unseen.has(node.name)) return null;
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
      if (line.some((node) => isElement(node) || /\S/.test((node as { data?: string }).data ?? '')))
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
    for (const node of children) {
      const holdsBlock =
        isElement(node) &&
        (blocks.has(node.name) ||
          node.children.some((child) => isElement(child) && blocks.has(child.name)));
      if (!holdsBlock) {
        line.push(node);
        continue;
      }
      endLine();
      drawn.push(<View key={drawn.length}>{block(node, inherited, heading)}</View>);
    }
    endLine();
    return drawn;
  };

  const block = (node: Element, above: TextStyle, heading?: HeadingTag): ReactNode => {
    const { name, attribs, children } = node;
    if (unseen.has(name)) return null;
    const inherited = { ...above, ...inlineStyles[name], ...readStyle(attribs.style) };
    if (name === 'center') inherited.textAlign = 'center';
    if (name === 'img')
      return isPicture(attribs.src) ? (
        <Picture uri={attribs.src} alt={attribs.alt} maxWidth={maxImageWidth} />
      ) : null;
    if (name === 'hr') return <View style={styles.rule} />;
    if (/^h[1-6]$/.test(name))
      return flow(children, { fontFamily: theme.fonts.bold, ...inherited }, name as HeadingTag);
    if (name === 'ul' || name === 'ol')
      return children
        .filter((child) => isElement(child) && child.name === 'li')
        .map((item, index) => (
          <View key={index} style={styles.item}>
            <Text tag={heading} style={[styles.text, style, above]}>
              {name === 'ol' ? `${index + 1}.` : '•'}
            </Text>
            <View style={styles.itemText}>
              {flow((item as Element).children, inherited, heading)}
            </View>
          </View>
        ));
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

  return <View>{flow(nodes, {})}</View>;
};

const styles = StyleSheet.create({
  text: { fontFamily: theme.fonts.regular, color: theme.textColor.dark },
  paragraph: { marginVertical: 4 },
  quote: { borderLeftWidth: 3, borderLeftColor: theme.borderColors.dark, paddingLeft: 10 },
  rule: { height: 1, marginVertical: 8, backgroundColor: theme.borderColors.dark },
  item: { flexDirection: 'row', gap: 8, marginVertical: 2 },
  itemText: { flex: 1 },
  row: { flexDirection: 'row' },
  cell: { flex: 1, padding: 4 },
});
