import type { Node } from './parseHtml';

const read = (node: ChildNode): Node[] => {
  if (node instanceof Text) return [{ data: node.data }];
  if (!(node instanceof Element)) return [];
  const attribs = Object.fromEntries([...node.attributes].map(({ name, value }) => [name, value]));
  return [{ name: node.localName, attribs, children: [...node.childNodes].flatMap(read) }];
};

/** By the browser's own parser, in a document of its own: nothing in it runs or is loaded. */
export const parseHtml: typeof import('./parseHtml').parseHtml = (html) =>
  [...new DOMParser().parseFromString(html, 'text/html').body.childNodes].flatMap(read);
