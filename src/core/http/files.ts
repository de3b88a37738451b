import { get } from '@/i18n';
import {
  documentCacheFolder,
  downloadFolder,
  fetchFile,
  type FileResponse,
  writeFile,
} from '@/platform/files';
import { extensionFor } from '@/platform/fileTypes';
import { isSecure } from '@/platform/secureAddress';
import { Config } from '../config';
import { authHeaders } from './backend';
import { ApiEndpoints } from './endpoints';
import { HttpClient, type LocalFile, type UploadResult } from './httpClient';
import { parsedError, userError } from './serviceError';

/** A local file's name from ids and types that come from outside: it never leaves its folder. */
export const safeName = (name: string) => name.replace(/[^\w.+-]/g, '').replace(/\.{2,}/g, '.');

/** Puts it into the agency's own folder among the user's downloads, and says where that is. */
export const saveDownload = async (name: string, bytes: FileResponse['bytes']) => {
  const path = `${downloadFolder}/${Config.APP_NAME}/${name}`;
  await writeFile(path, bytes);
  return path;
};

/** "pdf" of "application/pdf; charset=binary". */
export const extensionOfType = (contentType = '') => {
  const [kind, subtype = kind] = contentType.split(';')[0].split('/');
  return extensionFor(subtype) ?? safeName(subtype);
};

export const extensionOf = ({ uri, name, type }: LocalFile) => {
  const extension = uri.slice(uri.lastIndexOf('.') + 1) || 'jpg';
  if (/^\w+$/.test(extension)) return extension;
  // In the browser, and on Android, a picked file can have an address without a name.
  return /\.(\w+)$/.exec(name ?? '')?.[1] ?? (extensionOfType(type ?? '') || 'jpg');
};

const bodyOf = (answer: FileResponse) => {
  try {
    return answer.json();
  } catch {
    return undefined;
  }
};

/** Downloads answer whatever the status: an error must not be kept as if it were the file. */
export const ensureFile = (answer: FileResponse): FileResponse => {
  const { status } = answer;
  if (status < 200 || status > 299) throw { response: { status, data: bodyOf(answer) } };
  return answer;
};

/** The back-end also reports errors as JSON with a good status, in place of a document. */
export const ensureDocument = (answer: FileResponse): FileResponse => {
  const data = bodyOf(ensureFile(answer));
  if (data !== undefined) throw { response: { status: answer.status, data } };
  return answer;
};

/** A page in place of a paper would open as an empty one. Its mark may stand after a few other bytes. */
export const ensurePdf = (bytes: Uint8Array<ArrayBuffer>) => {
  const start = String.fromCharCode(...bytes.subarray(0, 1024));
  if (!start.includes('%PDF-')) throw userError(get('SOMETHING_WENT_WRONG'));
  return bytes;
};

type StoredFile = { path: string; type?: string | null };
type Document = { key: string; name: string };

const orServiceError = async <Result>(work: Promise<Result>): Promise<Result> => {
  try {
    return await work;
  } catch (failure) {
    throw parsedError(failure);
  }
};

/** The part of a name that can stand in a folder without leaving it; empty when there is none. */
const nameInFolder = (name: string) => {
  const last = name.slice(Math.max(name.lastIndexOf('/'), name.lastIndexOf('\\')) + 1);
  // An escaped slash or dot would be read as one when the address is resolved.
  return /^\.{0,2}$/.test(last) ? '' : last.replace(/%(?=2e|2f|5c)/gi, '%25');
};

/** What a record calls the type of its file, "image/png" or "photo.png", as an extension. */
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

/** Moves files between the device and the file storage. */
export const FileTransferService = {
  upload: (file: LocalFile): Promise<UploadResult> => orServiceError(HttpClient.uploadToS3(file)),

  multipleUpload: (files: LocalFile[], toInbox = false): Promise<UploadResult[]> =>
    orServiceError(Promise.all(files.map((file) => HttpClient.uploadToS3(file, toInbox)))),

  /** Fetches a stored file into a local one, which the next of the same type replaces. */
  download: ({ path, type }: StoredFile): Promise<{ file: FileResponse; path: string }> =>
    orServiceError(
      (async () => {
        const file = await HttpClient.downloadFromS3(path);
        const localPath = `${documentCacheFolder}/file.${recordedExtension(type)}`;
        await writeFile(localPath, file.bytes);
        return { file, path: localPath };
      })(),
    ),

  /** Saves a file that a web page offers among the user's downloads. */
  async downloadBlob(address: string, fileName: string): Promise<void> {
    const name = nameInFolder(fileName);
    if (!name) throw new Error(`"${fileName}" is no file name`);
    if (!isSecure(address)) throw new Error(`Anybody could change what comes from "${address}"`);
    const { status, bytes } = await fetchFile(address);
    if (status < 200 || status > 299) throw new Error(`The file was answered with ${status}`);
    await saveDownload(name, bytes);
  },

  /** The back-end's answers about uploaded documents, in their order. */
  multipleFilesWordCount: (documents: Document[]): Promise<any[]> =>
    orServiceError(Promise.all(documents.map(countWords))),
};
