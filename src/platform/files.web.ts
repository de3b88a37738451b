import { toBase64 } from './base64';
import type { OnSent } from './files';
import { typeOf } from './fileTypes';
import { startIdleTimeout } from './idleTimeout';

export { fetchFile, type FileRequest, type FileResponse } from './fetchFile';

export const documentCacheFolder = 'file:///documents';
export const downloadFolder = 'file:///downloads';

/** What a tab may show: a page or a drawing with scripts would run them as this app. */
const SHOWABLE = /^(application\/pdf|image\/(gif|jpeg|png|webp)|text\/plain)$/;

/** For as long as the page lives: what was fetched to be shown stays with nobody who uses the browser next. */
const files = new Map<string, Blob>();

const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1);

function offerDownload(blob: Blob, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(blob);
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}

/** What lands in the download folder is handed to the browser as a download. */
function save(path: string, blob: Blob): void {
  files.set(path, blob);
  if (path.startsWith(`${downloadFolder}/`)) offerDownload(blob, nameOf(path));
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

/** The downloads, too: the browser has handed them out, and only copies are here. */
export async function clearDocumentCache(): Promise<void> {
  files.clear();
  try {
    // Earlier versions kept them there.
    indexedDB.deleteDatabase('files');
  } catch {
    // A browser that blocks it has kept none.
  }
}

export async function putFile(
  url: string,
  uri: string,
  headers: Record<string, string>,
  onSent?: OnSent,
): Promise<{ status: number }> {
  const body = await blobAt(uri);
  // The newer way to send doesn't tell how far it is.
  const request = new XMLHttpRequest();
  request.open('PUT', url);
  for (const [name, value] of Object.entries(headers)) request.setRequestHeader(name, value);
  const silence = startIdleTimeout(() => request.abort());
  request.onloadend = silence.stop;
  request.upload.onprogress = ({ loaded, total }) => {
    silence.hear();
    onSent?.(loaded, total);
  };
  return new Promise((resolve, reject) => {
    request.onload = () => resolve({ status: request.status });
    request.onerror = () => reject(new TypeError('The file could not be sent'));
    request.onabort = request.onerror;
    request.send(body);
  });
}

/** A tab takes every text for one of old Windows unless it is told. */
async function charsetOf(text: Blob): Promise<string> {
  try {
    new TextDecoder('utf-8', { fatal: true }).decode(await text.arrayBuffer());
    return 'utf-8';
  } catch {
    return 'windows-1252';
  }
}

/** Shows a file in a tab of its own, or downloads what a tab can't show. */
export async function openFile(path: string, mimeType?: string): Promise<void> {
  const stored = await blobAt(path);
  const type = mimeType || typeOf(path) || stored.type;
  const charset = type === 'text/plain' ? `;charset=${await charsetOf(stored)}` : '';
  const blob = stored.slice(0, stored.size, type + charset);
  const tab = SHOWABLE.test(type) && window.open(URL.createObjectURL(blob), '_blank');
  if (!tab) offerDownload(blob, nameOf(path));
}
