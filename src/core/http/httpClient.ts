import type { AxiosResponse } from 'axios';
import { fetchFile, type FileResponse } from '@/platform/files';
import { nextPaint } from '@/platform/paint';
import { apiUrl } from './api';
import { client } from './client';
import { checkNetworkStatus } from './connection';
import {
  downloadFromStorage,
  type LocalFile,
  orNetworkError,
  uploadToStorage,
} from './fileStorage';
import { sendGuarded } from './guardedRequest';
import { fetchMaintenanceState } from './maintenance';
import { ensureSameAccount, readInSession } from './session';

type Options = { headers?: Record<string, string>; signal?: AbortSignal };
type PendingResponse = Promise<AxiosResponse<any>>;

/**
 * All requests to the server. GET requests wait for the next paint, so that the screen appears
 * first. Changes and file transfers are sent with `sendGuarded`.
 */
export const HttpClient = {
  get: async (path: string, options: Options = {}): PendingResponse => {
    await nextPaint();
    return client.get(apiUrl(path), options);
  },

  post: (path: string, body: unknown = {}, options: Options = {}): PendingResponse =>
    sendGuarded(() => client.post(apiUrl(path), body, options), options.headers),

  put: (path: string, body: unknown = {}, options: Options = {}): PendingResponse =>
    sendGuarded(() => client.put(apiUrl(path), body, options), options.headers),

  delete: (path: string, options: Options & { data?: unknown } = {}): PendingResponse =>
    sendGuarded(() => client.delete(apiUrl(path), options), options.headers),

  uploadToS3: (file: LocalFile, toInbox = false) =>
    ensureSameAccount(() => sendGuarded(() => uploadToStorage(file, toInbox))),

  downloadFromS3: (storagePath: string) =>
    ensureSameAccount(() => sendGuarded(() => downloadFromStorage(storagePath))),

  /** Resolves for every HTTP status, so that the caller can read the error's body. */
  download: (path: string, headers: Record<string, string> = {}): Promise<FileResponse> =>
    ensureSameAccount(() =>
      sendGuarded(() => orNetworkError(fetchFile(apiUrl(path), { headers })), headers),
    ),

  checkNetworkStatus,

  /** Checks whether maintenance is over. Signs the user out if the session has ended (401). */
  checkServerStatus: async () => {
    await nextPaint();
    return readInSession(fetchMaintenanceState);
  },
};
