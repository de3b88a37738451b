import { extensionFor } from '@/platform/fileTypes';
import type { LocalFile } from './fileStorage';

/**
 * Removes slashes and other special characters: a name from the server must not lead to another
 * folder.
 */
export const safeName = (name: string) => name.replace(/[^\w.+-]/g, '').replace(/\.{2,}/g, '.');

/** The longest file name that most file systems accept. */
const MAX_BYTES = 255;

/** Shortens a name that is too long for the file system, but keeps its extension. */
const shorten = (name: string) => {
  if (new TextEncoder().encode(name).length <= MAX_BYTES) return name;
  const extension = /\.\w{1,9}$/.exec(name)?.[0] ?? '';
  // 60 characters always fit into `MAX_BYTES`: each takes up to four bytes.
  const characters = Array.from(name.slice(0, name.length - extension.length));
  return characters.slice(0, 60).join('') + extension;
};

/**
 * The last part of a path: a name such as "../a.txt" must not lead to another folder. Empty if that
 * part isn't a valid name.
 */
export const nameInFolder = (name: string) => {
  const last = shorten(name.slice(Math.max(name.lastIndexOf('/'), name.lastIndexOf('\\')) + 1));
  // Encode the percent sign of %2F, %5C and %2E: otherwise they become slashes and dots in the
  // file's URI.
  return /^\.{0,2}$/.test(last) ? '' : last.replace(/%(?=2e|2f|5c)/gi, '%25');
};

export const extensionOfType = (contentType = '') => {
  const [kind, subtype = kind] = contentType.split(';')[0].split('/');
  return extensionFor(subtype) ?? safeName(subtype);
};

export const extensionOf = ({ uri, name, type }: LocalFile) => {
  const extension = uri.slice(uri.lastIndexOf('.') + 1) || 'jpg';
  if (/^\w+$/.test(extension)) return extension;
  // Use the extension in `name`: on the web and on Android, the URI of a selected file may lack it.
  return /\.(\w+)$/.exec(name ?? '')?.[1] ?? (extensionOfType(type ?? '') || 'jpg');
};

/**
 * Returns the file extension for the `type` of a stored file, which can be "image/png" or
 * "photo.png".
 */
export const extensionOfRecord = (type?: string | null) => {
  const subtype = type?.split(/[/\\]/).at(-1) ?? '';
  const extension = extensionFor(subtype) ?? subtype.split('.').at(-1)!;
  return /^[a-z\d]+$/i.test(extension) ? extension : 'jpg';
};
