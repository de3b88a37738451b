import { get } from '@/i18n';
import {
  documentCacheFolder,
  downloadFolder,
  fetchFile,
  type FileResponse,
  writeFile,
} from '@/platform/files';
import { extensionFor } from '@/platform/fileTypes';
import { isSecure } from '@/platform/secureUrl';
import { Config } from '../config';
import { authHeaders } from './backend';
import { ApiEndpoints } from './endpoints';
import { HttpClient, type LocalFile, type UploadResult } from './httpClient';
import { parsed, userError } from './serviceError';

/**
 * Removes characters that could lead out of the folder, from names that contain ids or types of the
 * server.
 */
export const safeName = (name: string) => name.replace(/[^\w.+-]/g, '').replace(/\.{2,}/g, '.');

/** Saves a file in the brand's folder in the user's downloads, and returns its path. */
export const saveDownload = async (name: string, bytes: FileResponse['bytes']) => {
  const path = `${downloadFolder}/${Config.APP_NAME}/${name}`;
  await writeFile(path, bytes);
  return path;
};

/** "pdf" for "application/pdf; charset=binary". */
export const extensionOfType = (contentType = '') => {
  const [kind, subtype = kind] = contentType.split(';')[0].split('/');
  return extensionFor(subtype) ?? safeName(subtype);
};

export const extensionOf = ({ uri, name, type }: LocalFile) => {
  const extension = uri.slice(uri.lastIndexOf('.') + 1) || 'jpg';
  if (/^\w+$/.test(extension)) return extension;
  // On the web and on Android, the URI of a selected file doesn't always contain the file's name.
  return /\.(\w+)$/.exec(name ?? '')?.[1] ?? (extensionOfType(type ?? '') || 'jpg');
};

const bodyOf = (response: FileResponse) => {
  try {
    return response.json();
  } catch {
    return undefined;
  }
};

/**
 * Throws if the response has an error status, so that its body isn't saved as the file. `fetchFile`
 * itself resolves for every status.
 */
export const ensureFile = (response: FileResponse): FileResponse => {
  const { status } = response;
  if (status < 200 || status > 299) throw { response: { status, data: bodyOf(response) } };
  return response;
};

/**
 * Throws if the response is an error instead of a document. The server can send errors as JSON with
 * status 200.
 */
export const ensureDocument = (response: FileResponse): FileResponse => {
  const data = bodyOf(ensureFile(response));
  if (data !== undefined) throw { response: { status: response.status, data } };
  return response;
};

/**
 * Throws if the file isn't a PDF, such as an HTML error page. "%PDF-" may come after a few other
 * bytes.
 */
export const ensurePdf = (bytes: Uint8Array<ArrayBuffer>) => {
  const start = String.fromCharCode(...bytes.subarray(0, 1024));
  if (!start.includes('%PDF-')) throw userError(get('SOMETHING_WENT_WRONG'));
  return bytes;
};

type StoredFile = { path: string; type?: string | null };
type Document = { key: string; name: string };

/**
 * The last part of a path, so that the file stays in its folder. Empty if that isn't a valid name.
 */
const nameInFolder = (name: string) => {
  const last = name.slice(Math.max(name.lastIndexOf('/'), name.lastIndexOf('\\')) + 1);
  // Encode the percent sign of %2F, %5C and %2E: otherwise they become slashes and dots in the
  // file's URI.
  return /^\.{0,2}$/.test(last) ? '' : last.replace(/%(?=2e|2f|5c)/gi, '%25');
};

/** The extension for the type in a file's record, which can be "image/png" or "photo.png". */
const recordedExtension = (type?: string | null) => {
  const subtype = type?.split(/[/\\]/).at(-1) ?? '';
  const extension = extensionFor(subtype) ?? subtype.split('.').at(-1)!;
  return /^[a-z\d]+$/i.test(extension) ? extension : 'jpg';
};

const countWords = async ({ key, name }: Document) => {
  const body = { file_key: key, file_name: name };
  const headers = await authHeaders();
  return (await HttpClient.post(ApiEndpoints.getWordCount, body, { headers })).data;
};

/** Transfers files between the device and the file storage. */
export const FileTransferService = {
  upload: parsed((file: LocalFile): Promise<UploadResult> => HttpClient.uploadToS3(file)),

  multipleUpload: parsed((files: LocalFile[], toInbox: boolean = false): Promise<UploadResult[]> =>
    Promise.all(files.map((file) => HttpClient.uploadToS3(file, toInbox))),
  ),

  /** Downloads a stored file. The local copy is overwritten by the next file of the same type. */
  download: parsed(
    async ({ path, type }: StoredFile): Promise<{ file: FileResponse; path: string }> => {
      const file = await HttpClient.downloadFromS3(path);
      const localPath = `${documentCacheFolder}/file.${recordedExtension(type)}`;
      await writeFile(localPath, file.bytes);
      return { file, path: localPath };
    },
  ),

  /** Saves a file from a web page in the user's downloads. */
  async downloadBlob(address: string, fileName: string): Promise<void> {
    const name = nameInFolder(fileName);
    if (!name) throw new Error(`"${fileName}" is no file name`);
    if (!isSecure(address)) throw new Error(`"${address}" is not encrypted`);
    const { status, bytes } = await fetchFile(address);
    if (status < 200 || status > 299) throw new Error(`The file was answered with ${status}`);
    await saveDownload(name, bytes);
  },

  /** The server's word counts, in the order of the documents. */
  multipleFilesWordCount: parsed((documents: Document[]): Promise<any[]> =>
    Promise.all(documents.map(countWords)),
  ),
};
