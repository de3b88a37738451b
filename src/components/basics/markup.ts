import { parseHtml, type Element, type Node, type TextNode } from './parseHtml';

const blockTags = new Set(
  'address article blockquote center div dl dd dt figure footer h1 h2 h3 h4 h5 h6 header hr img li main ol p pre section table tbody td th thead tr ul'.split(
    ' ',
  ),
);
const hiddenTags = new Set(['head', 'iframe', 'object', 'script', 'style', 'template', 'title']);
const otherTags =
  'a b big body br caption code del dir em font html i label pre s small span strike strong sub sup tfoot u';
const knownTags = new Set([...blockTags, ...hiddenTags, ...otherTags.split(' ')]);

export const isElement = (node: Node): node is Element => 'attribs' in node;
export const isText = (node: Node): node is TextNode => 'data' in node;

/** Whether a node starts on a new line: a block element, or one that contains a block element. */
export const isBlock = (node: Node): node is Element =>
  isElement(node) && (blockTags.has(node.name) || node.children.some(isBlock));

/** Whether a text contains known HTML tags. Other words in angle brackets don't count. */
export const isMarkup = (text: string) =>
  Array.from(text.matchAll(/<\/?([a-z]+[1-6]?)\b[^<>]*>/gi)).some(([, name]) =>
    knownTags.has(name.toLowerCase()),
  );

/** Parses HTML or plain text. Plain text keeps its line breaks and angle brackets. */
const parseText = (text: string) =>
  parseHtml(isMarkup(text) ? text : text.replace(/</g, '&lt;').replace(/\r?\n/g, '<br>'));

/** Parses a text without its hidden elements, and without spaces at the start of lines. */
export function parseVisible(text: string): Node[] {
  let isLineStart = true;
  const tidy = (nodes: Node[]): Node[] =>
    nodes.filter((node) => {
      if (isText(node)) {
        const collapsed = node.data.replace(/\s+/g, ' ');
        node.data = isLineStart ? collapsed.trimStart() : collapsed;
        if (node.data) isLineStart = node.data.endsWith(' ');
        return node.data;
      }
      if (hiddenTags.has(node.name)) return false;
      const isNewLine = node.name === 'br' || isBlock(node);
      isLineStart ||= isNewLine;
      node.children = tidy(node.children);
      isLineStart ||= isNewLine;
      return true;
    });
  return tidy(parseText(text));
}

/** The text without its tags, in one line. */
export const htmlToText = (html: string | null | undefined): string => {
  const read = (node: Node): string => {
    if (isText(node)) return node.data;
    if (hiddenTags.has(node.name)) return '';
    const text = node.children.map(read).join('');
    return node.name === 'br' || isBlock(node) ? ` ${text} ` : text;
  };
  return parseText(html ?? '')
    .map(read)
    .join('')
    .replace(/\s+/g, ' ')
    .trim();
};
