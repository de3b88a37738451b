import type { AxiosResponse } from 'axios';
import { fetchFile, type FileResponse } from '@/platform/files';
import { authHeaders } from './authHeaders';
import { addressOf, client } from './backend';
import { checkNetworkStatus, guarded, maintenanceState } from './guardedRequest';
import { download, reached, upload, type LocalFile } from './signedStorage';

export type { LocalFile, UploadResult } from './signedStorage';

type Options = { headers?: Record<string, string>; signal?: AbortSignal };
type Answer = Promise<AxiosResponse<any>>;

/** The one gateway to the back-end. Reads go out as they are; everything else is checked first. */
export const HttpClient = {
  get: (path: string, options: Options = {}): Answer => client.get(addressOf(path), options),

  post: (path: string, body: unknown = {}, options: Options = {}): Answer =>
    guarded(() => client.post(addressOf(path), body, options), options.headers),

  put: (path: string, body: unknown = {}, options: Options = {}): Answer =>
    guarded(() => client.put(addressOf(path), body, options), options.headers),

  delete: (path: string, options: Options & { data?: unknown } = {}): Answer =>
    guarded(() => client.delete(addressOf(path), options), options.headers),

  /** Sends a local file to the file storage, the back-end's or the inbox service's. */
  uploadToS3: (file: LocalFile, toInbox = false) => guarded(() => upload(file, toInbox)),

  downloadFromS3: (storagePath: string) => guarded(() => download(storagePath)),

  /** Answers whatever the HTTP status: an error's body is for the caller to read. */
  download: (path: string, headers: Record<string, string> = {}): Promise<FileResponse> =>
    guarded(() => reached(fetchFile(addressOf(path), { headers })), headers),

  checkNetworkStatus,

  checkServerStatus: async () => maintenanceState(await authHeaders()),
};
