import { Directory, File, Paths } from 'expo-file-system';
import { Platform } from 'react-native';

import { addToDownloads } from './androidDownloads';
import { typeOf } from './fileTypes';

export { fetchFile, type FileRequest, type FileResponse } from './fetchFile';

const withoutSlash = (address: string) => address.replace(/\/+$/, '');

/** What was fetched to be shown. The system's Files app leads nobody there who holds the phone next. */
export const documentCacheFolder = `${withoutSlash(Paths.cache.uri)}/Documents`;

/**
 * Where the user finds downloads. On iOS the Files app shows the app's documents; on Android what is
 * written here is copied into the system's Download folder.
 */
export const downloadFolder =
  Platform.OS === 'android'
    ? `${withoutSlash(Paths.cache.uri)}/Download`
    : withoutSlash(Paths.document.uri);

/**
 * Names are joined to a folder's address as they stand, while addresses from pickers come escaped:
 * so escape only what no address can hold.
 */
const escaped = (path: string) =>
  path.replace(/%(?![0-9a-f]{2})/gi, '%25').replace(/[#?]/g, encodeURIComponent);

const fileAt = (path: string) => new File(escaped(path));
const folderAt = (path: string) => new Directory(escaped(path));
const infoOf = (path: string) => Paths.info(escaped(path));

async function handToUser(path: string): Promise<void> {
  if (Platform.OS !== 'android' || !path.startsWith(`${downloadFolder}/`)) return;
  const folders = path.slice(downloadFolder.length + 1).split('/');
  const name = folders.pop()!;
  await addToDownloads(fileAt(path), folders.join('/'), name);
}

/** Writes a file, and makes the folders above it. */
export async function writeFile(path: string, bytes: Uint8Array<ArrayBuffer>): Promise<void> {
  const folder = folderAt(path.slice(0, path.lastIndexOf('/')));
  folder.create({ intermediates: true, idempotent: true });
  await fileAt(path).write(bytes);
  await handToUser(path);
}

export async function readBase64(path: string): Promise<string> {
  return fileAt(path).base64();
}

export async function exists(path: string): Promise<boolean> {
  return infoOf(path).exists;
}

/** Moves a file; one that has the new name already is replaced. */
export async function rename(from: string, to: string): Promise<void> {
  await fileAt(from).move(fileAt(to), { overwrite: true });
  await handToUser(to);
}

/** Deletes a file, or a folder with all that is in it; nothing happens when there is none. */
export async function remove(path: string): Promise<void> {
  const { exists: isThere, isDirectory } = infoOf(path);
  if (!isThere) return;
  if (isDirectory) folderAt(path).delete();
  else fileAt(path).delete();
}

/** Deletes what was fetched to be shown. The user's downloads stay. */
export const clearDocumentCache = () => remove(documentCacheFolder);

/** Hears how many bytes of how many have gone. */
export type OnSent = (sent: number, total: number) => void;

/** Sends a local file as the body of a PUT, streamed from the disk. */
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

/** Shows a file in the system's viewer. Android can't tell the type of a name with blanks. */
export async function openFile(path: string, mimeType = typeOf(path)): Promise<void> {
  await fileAt(path).preview({ mimeType });
}
