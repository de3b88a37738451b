import { get } from '@/i18n';
import { fetchFile, type FileResponse, putFile } from '@/platform/files';
import { Config } from '../config';
import { apiUrl, authHeaders } from './api';
import { client } from './client';
import { ApiEndpoints } from './endpoints';
import { parsed, userError } from './serviceError';
import { uploads } from './uploads';

// Files are stored outside of the server. For each transfer, the server provides a signed URL.

export type LocalFile = { uri: string; type?: string | null; name?: string };

/** The server's response to a request for an upload: where to send the file. */
type SignedUpload = { url: string; uuid: string; key: string; [field: string]: any };

export type UploadResult = {
  rawFile: LocalFile;
  file: SignedUpload;
  /** Identifies the upload: the `uuid` in the server's response. */
  key: string;
};

/** Replaces the error of a failed transfer: the libraries' own messages aren't for users. */
export const orNetworkError = <Result>(transfer: Promise<Result>): Promise<Result> =>
  transfer.catch(() => {
    throw userError(get('NETWORK_ERROR'));
  });

const messageIn = ({ json }: { json?: () => any }): string | undefined => {
  try {
    return json?.()?.message;
  } catch {
    return undefined;
  }
};

const ensureAccepted = async <Response extends { status: number; json?: () => any }>(
  transfer: Promise<Response>,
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

export const uploadToStorage = async (file: LocalFile, toInbox: boolean): Promise<UploadResult> => {
  const signed = await (toInbox ? requestInboxUpload(file.type) : requestUpload(file.type));
  const url = signedUrl(signed);
  const headers: Record<string, string> = file.type ? { 'Content-Type': file.type } : {};
  await ensureAccepted(uploads.watch((onSent) => putFile(url, file.uri, headers, onSent)));
  return { rawFile: file, file: signed, key: signed.uuid };
};

export const downloadFromStorage = async (storagePath: string): Promise<FileResponse> => {
  const url = apiUrl(`${ApiEndpoints.getStorage}/?path=${encodeURIComponent(storagePath)}`);
  const { data: body } = await client.get(url, { headers: await authHeaders() });
  if (body.status === 'error') throw body;
  return ensureAccepted(fetchFile(signedUrl(body.data)));
};
