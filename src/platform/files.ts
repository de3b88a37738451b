import { Directory, File, Paths } from 'expo-file-system';
import { Platform } from 'react-native';

import { addToDownloads } from './androidDownloads';
import { typeOf } from './fileTypes';

export { fetchFile, type FileRequest, type FileResponse } from './fetchFile';

const withoutSlash = (url: string) => url.replace(/\/+$/, '');

/**
 * The folder for files that the user only views. The system's Files app doesn't show it, so that
 * the next user of the device can't find them there.
 */
export const documentCacheFolder = `${withoutSlash(Paths.cache.uri)}/Documents`;

/**
 * The folder for files that the user downloads. On iOS, the Files app shows it. On Android, files
 * written here are also copied to the system's Download folder.
 */
export const downloadFolder =
  Platform.OS === 'android'
    ? `${withoutSlash(Paths.cache.uri)}/Download`
    : withoutSlash(Paths.document.uri);

/**
 * File names are appended to a folder's URL without escaping, while the URLs of file pickers are
 * already escaped. So only escape characters that can't be part of a URL's path.
 */
const escapePath = (path: string) =>
  path.replace(/%(?![0-9a-f]{2})/gi, '%25').replace(/[#?]/g, encodeURIComponent);

const fileAt = (path: string) => new File(escapePath(path));
const folderAt = (path: string) => new Directory(escapePath(path));
const infoOf = (path: string) => Paths.info(escapePath(path));

async function copyToDownloads(path: string): Promise<void> {
  if (Platform.OS !== 'android' || !path.startsWith(`${downloadFolder}/`)) return;
  const folders = path.slice(downloadFolder.length + 1).split('/');
  const name = folders.pop()!;
  await addToDownloads(fileAt(path), folders.join('/'), name);
}

export async function writeFile(path: string, bytes: Uint8Array<ArrayBuffer>): Promise<void> {
  const folder = folderAt(path.slice(0, path.lastIndexOf('/')));
  folder.create({ intermediates: true, idempotent: true });
  await fileAt(path).write(bytes);
  await copyToDownloads(path);
}

export async function readBase64(path: string): Promise<string> {
  return fileAt(path).base64();
}

export async function exists(path: string): Promise<boolean> {
  return infoOf(path).exists;
}

/** Moves a file. An existing file with the new name is replaced. */
export async function rename(from: string, to: string): Promise<void> {
  await fileAt(from).move(fileAt(to), { overwrite: true });
  await copyToDownloads(to);
}

/** Deletes a file, or a folder with its content. Does nothing if it doesn't exist. */
export async function remove(path: string): Promise<void> {
  const { exists: hasFile, isDirectory } = infoOf(path);
  if (!hasFile) return;
  if (isDirectory) folderAt(path).delete();
  else fileAt(path).delete();
}

/** Deletes the files that the user has only viewed. Downloads are kept. */
export const clearDocumentCache = () => remove(documentCacheFolder);

/** Called with the number of bytes that have been sent, and with the total. */
export type OnSent = (sent: number, total: number) => void;

export async function putFile(
  url: string,
  uri: string,
  headers: Record<string, string>,
  onSent?: OnSent,
): Promise<{ status: number }> {
  const { status } = await fileAt(uri).upload(url, {
    httpMethod: 'PUT',
    headers,
    sessionType: 'foreground',
    onProgress: ({ bytesSent, totalBytes }) => onSent?.(bytesSent, totalBytes),
  });
  return { status };
}

/**
 * Opens a file in the system's viewer. The type is passed because Android can't detect it for names
 * with spaces.
 */
export async function openFile(path: string, mimeType = typeOf(path)): Promise<void> {
  await fileAt(path).preview({ mimeType });
}
