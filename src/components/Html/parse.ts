/*
 * Turns HTML into a tree holding only what is to be seen. One walk in document order drops unseen
 * elements and shortens blanks, changing the nodes from `readTree` in place. Whether a blank
 * counts depends on the text before it, even in another element, so the walk shares one flag.
 */
import { readTree, type Element, type Node, type TextNode } from './readTree';

export type { Element, Node } from './readTree';

const blocks = new Set(
  'address article blockquote center div dl dd dt figure footer h1 h2 h3 h4 h5 h6 header hr img li main ol p pre section table tbody td th thead tr ul'.split(
    ' ',
  ),
);
const unseen = new Set(['head', 'iframe', 'object', 'script', 'style', 'template', 'title']);

export const isElement = (node: Node): node is Element => 'attribs' in node;
export const isText = (node: Node): node is TextNode => 'data' in node;

/** Whether a node stands on lines of its own. */
export const isBlock = (node: Node): boolean =>
  isElement(node) && (blocks.has(node.name) || node.children.some(isBlock));

/** What is to be seen of a text with tags; of its blanks, those between words. */
export function parse(html: string): Node[] {
  let isLineStart = true;
  // With "a <b> b</b>" the first text ends in a blank, so " b" loses its own and gives "a " and
  // "b".
  const tidy = (nodes: Node[]): Node[] =>
    nodes.filter((node) => {
      if (isText(node)) {
        const text = node.data.replace(/\s+/g, ' ');
        node.data = isLineStart ? text.trimStart() : text;
        if (node.data) isLineStart = node.data.endsWith(' ');
        // An emptied text is falsy, so the filter drops it.
        return node.data;
      }
      if (!isElement(node) || unseen.has(node.name)) return false;
      const breaks = node.name === 'br' || isBlock(node);
      isLineStart ||= breaks;
      node.children = tidy(node.children);
      // Set again after the children, whose last text may have cleared it: what follows a block
      // starts a new line.
      isLineStart ||= breaks;
      return true;
    });
  return tidy(readTree(html));
}
