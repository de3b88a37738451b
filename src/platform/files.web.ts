import { toBase64 } from './base64';
import type { OnSent } from './files';
import { typeOf } from './fileTypes';
import { startIdleTimeout } from './idleTimeout';

export { fetchFile, type FileRequest, type FileResponse } from './fetchFile';

export const documentCacheFolder = 'file:///documents';
export const downloadFolder = 'file:///downloads';

/**
 * The types that can be opened in a tab. HTML and SVG files could run scripts with access to the
 * app.
 */
const SAFE_TYPES = /^(application\/pdf|image\/(gif|jpeg|png|webp)|text\/plain)$/;

/** Files are only kept in memory, so that the next user of the browser can't find them. */
const files = new Map<string, Blob>();

const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1);

function download(blob: Blob, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(blob);
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}

const isDownload = (path: string) => path.startsWith(`${downloadFolder}/`);

/** Files in the download folder are also saved as downloads of the browser. */
function save(path: string, blob: Blob): void {
  files.set(path, blob);
  if (isDownload(path)) download(blob, nameOf(path));
}

async function blobAt(path: string): Promise<Blob> {
  if (/^(blob|data):/.test(path)) return (await fetch(path)).blob();
  const blob = files.get(path);
  if (!blob) throw new Error(`There is no file ${path}`);
  return blob;
}

export async function writeFile(path: string, bytes: Uint8Array<ArrayBuffer>): Promise<void> {
  save(path, new Blob([bytes], { type: typeOf(path) }));
}

export async function readBase64(path: string): Promise<string> {
  return toBase64(new Uint8Array(await (await blobAt(path)).arrayBuffer()));
}

export async function exists(path: string): Promise<boolean> {
  return files.has(path);
}

export async function rename(from: string, to: string): Promise<void> {
  save(to, await blobAt(from));
  files.delete(from);
}

export async function remove(path: string): Promise<void> {
  for (const name of files.keys())
    if (name === path || name.startsWith(`${path}/`)) files.delete(name);
}

/**
 * Deletes all files in memory, including downloads: the browser has already saved its own copies of
 * them.
 */
export async function clearDocumentCache(): Promise<void> {
  files.clear();
  try {
    // Delete the database in which earlier versions of the app stored files.
    indexedDB.deleteDatabase('files');
  } catch {
    // The browser blocks IndexedDB, so there is nothing to delete.
  }
}

export async function putFile(
  url: string,
  uri: string,
  headers: Record<string, string>,
  onSent?: OnSent,
): Promise<{ status: number }> {
  const body = await blobAt(uri);
  // Use `XMLHttpRequest`, because `fetch` can't report upload progress.
  const request = new XMLHttpRequest();
  request.open('PUT', url);
  for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
  const idleTimeout = startIdleTimeout(() => request.abort());
  request.onloadend = idleTimeout.stop;
  request.upload.onprogress = ({ loaded, total }) => {
    idleTimeout.reset();
    onSent?.(loaded, total);
  };
  return new Promise((resolve, reject) => {
    request.onload = () => resolve({ status: request.status });
    request.onerror = () => reject(new TypeError('The file could not be sent'));
    request.onabort = request.onerror;
    request.send(body);
  });
}

/** Finds the charset of a text file: without it, browsers read every text as windows-1252. */
async function charsetOf(text: Blob): Promise<string> {
  try {
    new TextDecoder('utf-8', { fatal: true }).decode(await text.arrayBuffer());
    return 'utf-8';
  } catch {
    return 'windows-1252';
  }
}

/**
 * Opens a file in a new tab. Downloads it if a tab can't show it safely, or if the browser blocks
 * the tab.
 */
export async function openFile(path: string, mimeType?: string): Promise<void> {
  const stored = await blobAt(path);
  const type = mimeType || typeOf(path) || stored.type;
  const charset = type === 'text/plain' ? `;charset=${await charsetOf(stored)}` : '';
  const blob = stored.slice(0, stored.size, type + charset);
  const tab = SAFE_TYPES.test(type) && window.open(URL.createObjectURL(blob), '_blank');
  if (!tab && !isDownload(path)) download(blob, nameOf(path));
}
