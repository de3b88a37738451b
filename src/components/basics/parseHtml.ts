import { parseDocument } from 'htmlparser2';

export type TextNode = { data: string };
export type Element = { name: string; attribs: Record<string, string>; children: Node[] };
export type Node = TextNode | Element;

type Parsed = ReturnType<typeof parseDocument>['children'][number];

const read = (node: Parsed): Node[] => {
  if (node.type === 'text') return [{ data: node.data }];
  if (!('attribs' in node)) return [];
  const { name, attribs, children } = node;
  return [{ name, attribs, children: children.flatMap(read) }];
};

export const parseHtml = (html: string): Node[] => parseDocument(html).children.flatMap(read);
