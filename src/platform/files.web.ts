import { fromBase64, toBase64 } from './base64';
import { deleteBlobs, readBlob, writeBlob } from './blobStore';
import type { OnSent } from './files';

export { fetchFile, type FileRequest, type FileResponse } from './fetchFile';

export const documentsFolder = 'file:///documents';
export const downloadFolder = 'file:///downloads';

const TYPES: Record<string, string> = {
  gif: 'image/gif',
  jpeg: 'image/jpeg',
  jpg: 'image/jpeg',
  pdf: 'application/pdf',
  png: 'image/png',
  txt: 'text/plain',
  webp: 'image/webp',
};

/** What a tab may show: a page or a drawing with scripts would run them as this app. */
const SHOWABLE = new Set(Object.values(TYPES));

const nameOf = (path: string) => path.slice(path.lastIndexOf('/') + 1);
const typeOf = (path: string) => TYPES[path.slice(path.lastIndexOf('.') + 1).toLowerCase()] ?? '';

function offerDownload(blob: Blob, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(blob);
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), 60_000);
}

/** What lands in the download folder is handed to the browser as a download. */
async function save(path: string, blob: Blob): Promise<void> {
  await writeBlob(path, blob);
  if (path.startsWith(`${downloadFolder}/`)) offerDownload(blob, nameOf(path));
}

async function blobAt(path: string): Promise<Blob> {
  if (/^(blob|data):/.test(path)) return (await fetch(path)).blob();
  const blob = await readBlob(path);
  if (!blob) throw new Error(`There is no file ${path}`);
  return blob;
}

export async function writeBase64(path: string, base64: string): Promise<void> {
  await save(path, new Blob([fromBase64(base64)], { type: typeOf(path) }));
}

export async function readBase64(path: string): Promise<string> {
  return toBase64(new Uint8Array(await (await blobAt(path)).arrayBuffer()));
}

export async function exists(path: string): Promise<boolean> {
  return (await readBlob(path)) !== undefined;
}

export async function rename(from: string, to: string): Promise<void> {
  await save(to, await blobAt(from));
  await deleteBlobs(from);
}

export async function remove(path: string): Promise<void> {
  await deleteBlobs(path);
}

/** The downloads, too: the browser has handed them out, and only copies are here. */
export const forgetDocuments = () => deleteBlobs('file://');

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
  request.upload.onprogress = ({ loaded, total }) => onSent?.(loaded, total);
  return new Promise((resolve, reject) => {
    request.onload = () => resolve({ status: request.status });
    request.onerror = () => reject(new TypeError('The file could not be sent'));
    request.onabort = request.onerror;
    request.send(body);
  });
}

/** Shows a file in a tab of its own, or downloads what a tab can't show. */
export async function openFile(path: string, mimeType?: string): Promise<void> {
  const stored = await blobAt(path);
  const type = mimeType || typeOf(path) || stored.type;
  const blob = stored.slice(0, stored.size, type);
  const tab = SHOWABLE.has(type) && window.open(URL.createObjectURL(blob), '_blank');
  if (!tab) offerDownload(blob, nameOf(path));
}
