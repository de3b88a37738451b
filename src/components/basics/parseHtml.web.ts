import type { Node } from './parseHtml';

const read = (node: ChildNode): Node[] => {
  if (node instanceof Text) return [{ data: node.data }];
  if (!(node instanceof Element)) return [];
  const attribs = Object.fromEntries([...node.attributes].map(({ name, value }) => [name, value]));
  return [{ name: node.localName, attribs, children: [...node.childNodes].flatMap(read) }];
};

/** Uses the browser's `DOMParser`, which runs no scripts and loads no images. */
export const parseHtml: typeof import('./parseHtml').parseHtml = (html) =>
  [...new DOMParser().parseFromString(html, 'text/html').body.childNodes].flatMap(read);
