/*
 * Moves files between the device, the file storage and plain URLs, on top of `HttpClient` and the
 * platform's file functions. Operations wrapped in `parsed` reject with a `ServiceError`, while
 * `downloadBlob` rejects with plain errors. Stored files land in the document cache, and files
 * from a URL in the app's folder in the downloads.
 */
import {
  documentCacheFolder,
  downloadFolder,
  fetchFile,
  type FileResponse,
  writeFile,
} from '@/platform/files';
import { isSecure } from '@/platform/secureUrl';
import { Config } from '../config';
import { authHeaders } from './api';
import { ApiEndpoints } from './endpoints';
import { extensionOfRecord, nameInFolder } from './fileNames';
import type { LocalFile, UploadResult } from './fileStorage';
import { HttpClient } from './httpClient';
import { parsed } from './serviceError';

/**
 * The name is put into the path as it is, so reduce it to a bare file name first, as
 * `downloadBlob` does.
 */
export const saveDownload = async (name: string, bytes: FileResponse['bytes']) => {
  const path = `${downloadFolder}/${Config.APP_NAME}/${name}`;
  await writeFile(path, bytes);
  return path;
};

type StoredFile = { path: string; type?: string | null };
type Document = { key: string; name: string };

/**
 * Runs once for each document: three documents mean three POST requests, and a single failure
 * rejects the whole list.
 */
const countWords = async ({ key, name }: Document) => {
  const body = { file_key: key, file_name: name };
  const headers = await authHeaders();
  return (await HttpClient.post(ApiEndpoints.getWordCount, body, { headers })).data;
};

export const FileTransferService = {
  upload: parsed((file: LocalFile): Promise<UploadResult> => HttpClient.uploadToS3(file)),

  multipleUpload: parsed((files: LocalFile[], toInbox: boolean = false): Promise<UploadResult[]> =>
    Promise.all(files.map((file) => HttpClient.uploadToS3(file, toInbox))),
  ),

  /** Downloads a stored file. The local copy is overwritten by the next file of the same type. */
  download: parsed(
    async ({ path, type }: StoredFile): Promise<{ file: FileResponse; path: string }> => {
      const file = await HttpClient.downloadFromS3(path);
      const localPath = `${documentCacheFolder}/file.${extensionOfRecord(type)}`;
      await writeFile(localPath, file.bytes);
      return { file, path: localPath };
    },
  ),

  /** Saves the file at this URL in the user's downloads. */
  async downloadBlob(url: string, fileName: string): Promise<void> {
    const name = nameInFolder(fileName);
    // Name and URL are checked before the request, so a refused call neither fetches nor writes
    // anything.
    if (!name) throw new Error(`"${fileName}" is no file name`);
    if (!isSecure(url)) throw new Error(`"${url}" is not encrypted`);
    const { status, bytes } = await fetchFile(url);
    // Without this check, the body of a 404 page would be saved under the file's name.
    if (status < 200 || status > 299) throw new Error(`The file was answered with ${status}`);
    await saveDownload(name, bytes);
  },

  multipleFilesWordCount: parsed((documents: Document[]): Promise<any[]> =>
    Promise.all(documents.map(countWords)),
  ),
};
