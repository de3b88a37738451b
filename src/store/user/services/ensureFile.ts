import type { FileResponse } from '@/platform/files';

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
