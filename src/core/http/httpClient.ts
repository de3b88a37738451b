import type { AxiosResponse } from 'axios';
import { get } from '@/i18n';
import { nextPaint } from '@/platform/paint';
import { fetchFile, type FileResponse, putFile } from '@/platform/files';
import { Config } from '../config';
import { apiUrl, authHeaders } from './backend';
import { client } from './client';
import { ApiEndpoints } from './endpoints';
import {
  checkNetworkStatus,
  ensureSameAccount,
  sendGuarded,
  readInSession,
  fetchMaintenanceState,
} from './guardedRequest';
import { parsed, userError } from './serviceError';
import { uploads } from './uploads';

export type LocalFile = { uri: string; type?: string | null; name?: string };

/** The server's response to a request for an upload: where to send the file. */
type SignedUpload = { url: string; uuid: string; key: string; [field: string]: any };

export type UploadResult = {
  rawFile: LocalFile;
  file: SignedUpload;
  /** Identifies the upload: the `uuid` in the server's response. */
  key: string;
};

/**
 * Replaces the error of a failed transfer by a network error: the libraries' own messages aren't
 * for users.
 */
const orNetworkError = <Result>(transfer: Promise<Result>): Promise<Result> =>
  transfer.catch(() => {
    throw userError(get('NETWORK_ERROR'));
  });

/** The error message in a response, if it has one. */
const messageIn = ({ json }: { json?: () => any }): string | undefined => {
  try {
    return json?.()?.message;
  } catch {
    return undefined;
  }
};

const ensureAccepted = async <Result extends { status: number; json?: () => any }>(
  transfer: Promise<Result>,
) => {
  const response = await orNetworkError(transfer);
  if (response.status < 200 || response.status > 299)
    throw userError(messageIn(response) || get('NETWORK_ERROR'));
  return response;
};

/**
 * Throws if the URL isn't absolute. Otherwise a browser would send the request to the web app's own
 * server, which answers every path with status 200.
 */
const signedUrl = ({ url }: { url: string }) => {
  if (!/^https?:/i.test(url)) throw new TypeError('The response contains no URL');
  return url;
};

const requestUpload = async (content_type: LocalFile['type']): Promise<SignedUpload> => {
  const url = apiUrl(ApiEndpoints.signedStorage);
  return (await client.post(url, { content_type }, { headers: await authHeaders() })).data;
};

/**
 * The inbox service has its own key, so its 401 must not sign the user out. `parsed` turns the
 * failure into a `ServiceError`, which `signOutOn401` ignores.
 */
const requestInboxUpload = parsed(
  async (content_type: LocalFile['type']): Promise<SignedUpload> => {
    const url = `${Config.API_INBOX_BASE_PATH}api${ApiEndpoints.signedStorage}`;
    const headers = { token: Config.INBOX_KEY };
    return (await client.post(url, { content_type }, { headers })).data;
  },
);

const upload = async (file: LocalFile, toInbox: boolean): Promise<UploadResult> => {
  const signed = await (toInbox ? requestInboxUpload : requestUpload)(file.type);
  const headers: Record<string, string> = file.type ? { 'Content-Type': file.type } : {};
  const url = signedUrl(signed);
  await ensureAccepted(uploads.watch((onSent) => putFile(url, file.uri, headers, onSent)));
  return { rawFile: file, file: signed, key: signed.uuid };
};

const download = async (storagePath: string): Promise<FileResponse> => {
  const url = apiUrl(`${ApiEndpoints.getStorage}/?path=${encodeURIComponent(storagePath)}`);
  const { data: body } = await client.get(url, { headers: await authHeaders() });
  if (body.status === 'error') throw body;
  return ensureAccepted(fetchFile(signedUrl(body.data)));
};

type Options = { headers?: Record<string, string>; signal?: AbortSignal };
type PendingResponse = Promise<AxiosResponse<any>>;

/**
 * All requests to the server. Reads are sent directly, after the next paint, so that the screen
 * appears first. Changes and transfers pass `sendGuarded`.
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

  /** Uploads a file to the file storage of the server, or of the inbox service. */
  uploadToS3: (file: LocalFile, toInbox = false) =>
    ensureSameAccount(() => sendGuarded(() => upload(file, toInbox))),

  downloadFromS3: (storagePath: string) =>
    ensureSameAccount(() => sendGuarded(() => download(storagePath))),

  /** Resolves for every HTTP status, so that the caller can read the error's body. */
  download: (path: string, headers: Record<string, string> = {}): Promise<FileResponse> =>
    ensureSameAccount(() =>
      sendGuarded(() => orNetworkError(fetchFile(apiUrl(path), { headers })), headers),
    ),

  checkNetworkStatus,

  /**
   * Checks whether maintenance is over. Signs out on a 401: otherwise, the maintenance screen would
   * cover an ended session.
   */
  checkServerStatus: async () => {
    await nextPaint();
    return readInSession(fetchMaintenanceState);
  },
};
