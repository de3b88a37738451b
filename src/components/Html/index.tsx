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
import { isBlock, isElement, isText, parse, type Element, type Node } from './parse';
import { Picture } from './Picture';
import { inlineStyles, readStyle } from './styles';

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

  return <View style={styles.page}>{flow(nodes, {})}</View>;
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
