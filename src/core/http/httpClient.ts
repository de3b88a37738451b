import type { AxiosResponse } from 'axios';
import { get } from '@/i18n';
import { nextPaint } from '@/platform/paint';
import { fetchFile, type FileResponse, putFile } from '@/platform/files';
import { Config } from '../config';
import { TokenStore } from '../storage';
import { apiUrl, authHeaders } from './backend';
import { client } from './client';
import { ApiEndpoints } from './endpoints';
import {
  checkNetworkStatus,
  ensureSameAccount,
  sendGuarded,
  signOutOn401,
  fetchMaintenanceState,
} from './guardedRequest';
import { parsedError, throwIfError, userError } from './serviceError';
import { uploads } from './uploads';

export type LocalFile = { uri: string; type?: string | null; name?: string };

/** What the back-end answers to the wish to upload. */
type SignedUpload = { url: string; uuid: string; key: string; [field: string]: any };

export type UploadResult = {
  rawFile: LocalFile;
  file: SignedUpload;
  /** The `uuid` of the upload. */
  key: string;
};

/** A transfer that didn't reach its end is the network's fault to the user, whatever a library says. */
const orNetworkError = <Answer>(transfer: Promise<Answer>): Promise<Answer> =>
  transfer.catch(() => {
    throw userError(get('NETWORK_ERROR'));
  });

/** What an answer in place of a file says, if it is for people. */
const messageIn = ({ json }: { json?: () => any }): string | undefined => {
  try {
    return json?.()?.message;
  } catch {
    return undefined;
  }
};

const ensureAccepted = async <Answer extends { status: number; json?: () => any }>(
  transfer: Promise<Answer>,
) => {
  const answer = await orNetworkError(transfer);
  if (answer.status < 200 || answer.status > 299)
    throw userError(messageIn(answer) || get('NETWORK_ERROR'));
  return answer;
};

/** Anything but an address would lead a browser to the app's own page, which may well answer 2xx. */
const signedUrl = ({ url }: { url: string }) => {
  if (!/^https?:/i.test(url)) throw new TypeError('The answer names no address');
  return url;
};

const requestUpload = async (content_type: LocalFile['type']): Promise<SignedUpload> => {
  const address = apiUrl(ApiEndpoints.signedStorage);
  return (await client.post(address, { content_type }, { headers: await authHeaders() })).data;
};

const requestInboxUpload = async (content_type: LocalFile['type']): Promise<SignedUpload> => {
  const address = `${Config.API_INBOX_BASE_PATH}api${ApiEndpoints.signedStorage}`;
  try {
    const headers = { token: Config.INBOX_KEY };
    return (await client.post(address, { content_type }, { headers })).data;
  } catch (failure) {
    // Without the answer: this service knows nothing of the user's session, and can't end it.
    throw parsedError(failure);
  }
};

const upload = async (file: LocalFile, toInbox: boolean): Promise<UploadResult> => {
  const signed = await (toInbox ? requestInboxUpload : requestUpload)(file.type);
  const headers: Record<string, string> = file.type ? { 'Content-Type': file.type } : {};
  const address = signedUrl(signed);
  await ensureAccepted(uploads.watch((onSent) => putFile(address, file.uri, headers, onSent)));
  return { rawFile: file, file: signed, key: signed.uuid };
};

const download = async (storagePath: string): Promise<FileResponse> => {
  const address = apiUrl(`${ApiEndpoints.getStorage}/?path=${encodeURIComponent(storagePath)}`);
  const { data: answer } = await client.get(address, { headers: await authHeaders() });
  if (answer.status === 'error') throw answer;
  return ensureAccepted(fetchFile(signedUrl(answer.data)));
};

type Options = { headers?: Record<string, string>; signal?: AbortSignal };
type Answer = Promise<AxiosResponse<any>>;

/**
 * The one gateway to the back-end. Reads go out as they are, once the screen that asks is drawn; everything
 * else is checked first.
 */
export const HttpClient = {
  get: async (path: string, options: Options = {}): Answer => {
    await nextPaint();
    return client.get(apiUrl(path), options);
  },

  post: (path: string, body: unknown = {}, options: Options = {}): Answer =>
    sendGuarded(() => client.post(apiUrl(path), body, options), options.headers),

  put: (path: string, body: unknown = {}, options: Options = {}): Answer =>
    sendGuarded(() => client.put(apiUrl(path), body, options), options.headers),

  delete: (path: string, options: Options & { data?: unknown } = {}): Answer =>
    sendGuarded(() => client.delete(apiUrl(path), options), options.headers),

  /** Sends a local file to the file storage, the back-end's or the inbox service's. */
  uploadToS3: (file: LocalFile, toInbox = false) =>
    ensureSameAccount(() => sendGuarded(() => upload(file, toInbox))),

  downloadFromS3: (storagePath: string) =>
    ensureSameAccount(() => sendGuarded(() => download(storagePath))),

  /** Answers whatever the HTTP status: an error's body is for the caller to read. */
  download: (path: string, headers: Record<string, string> = {}): Promise<FileResponse> =>
    ensureSameAccount(() =>
      sendGuarded(() => orNetworkError(fetchFile(apiUrl(path), { headers })), headers),
    ),

  checkNetworkStatus,

  /** The notice of a maintenance would stay for whoever's session has ended behind it. */
  checkServerStatus: async () => {
    await nextPaint();
    const token = throwIfError(await TokenStore.getUserToken());
    const headers = await authHeaders(token);
    return signOutOn401(token.access_token, () => fetchMaintenanceState(headers));
  },
};
