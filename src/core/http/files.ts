import type { FileResponse } from '@/platform/files';
import type { LocalFile } from './httpClient';

/** A local file's name from ids and types that come from outside: it never leaves its folder. */
export const safeName = (name: string) => name.replace(/[^\w.+-]/g, '').replace(/\.{2,}/g, '.');

/** "pdf" of "application/pdf; charset=binary". */
export const extensionOfType = (contentType = '') => {
  const [kind, subtype = kind] = contentType.split(';')[0].split('/');
  return safeName(subtype);
};

export const extensionOf = ({ uri, type }: LocalFile) => {
  const extension = uri.slice(uri.lastIndexOf('.') + 1) || 'jpg';
  // In the browser a picked file has an address without a name.
  return /^\w+$/.test(extension) ? extension : extensionOfType(type ?? '') || 'jpg';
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
