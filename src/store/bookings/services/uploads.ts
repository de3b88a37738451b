import { FileTransferService } from '@/core/http/files';
import type { LocalFile, UploadResult } from '@/core/http/httpClient';
import { isRejectedByServer } from '../../kit';

const uploads = new WeakMap<object, Promise<UploadResult>>();

/**
 * Uploads a picked file once. A further try names the same upload: files can be large, and what an earlier
 * try has made is known by it.
 */
export const uploadOnce = (file: LocalFile) => {
  const upload = uploads.get(file) ?? FileTransferService.upload(file);
  uploads.set(file, upload);
  upload.catch(() => uploads.delete(file));
  return upload;
};

/** Sends what names such files. What is refused may be they, as they were stored: then they go up anew. */
export const forgetUploadsIfRejected = async <Answer>(
  files: readonly object[],
  send: () => Promise<Answer>,
) => {
  try {
    return await send();
  } catch (failure) {
    if (isRejectedByServer(failure)) for (const file of files) uploads.delete(file);
    throw failure;
  }
};

/** Whether a record of the back-end's names the upload, however it does that. */
export const holdsUpload = (record: unknown, uuid: string) =>
  JSON.stringify(record ?? null).includes(uuid);
