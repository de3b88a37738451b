import { get } from '@/i18n';
import type { FileResponse } from '@/platform/files';
import { userError } from './serviceError';

const jsonIn = (response: FileResponse) => {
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
  if (status < 200 || status > 299) throw { response: { status, data: jsonIn(response) } };
  return response;
};

/**
 * Throws if the response is an error instead of a document. The server can send errors as JSON with
 * status 200.
 */
export const ensureDocument = (response: FileResponse): FileResponse => {
  const data = jsonIn(ensureFile(response));
  if (data !== undefined) throw { response: { status: response.status, data } };
  return response;
};

/** Throws if the file isn't a PDF, but for example an HTML error page. */
export const ensurePdf = (bytes: Uint8Array<ArrayBuffer>) => {
  // Search the first kilobyte: some PDF files have a few other bytes before "%PDF-".
  const start = String.fromCharCode(...bytes.subarray(0, 1024));
  if (!start.includes('%PDF-')) throw userError(get('SOMETHING_WENT_WRONG'));
  return bytes;
};
