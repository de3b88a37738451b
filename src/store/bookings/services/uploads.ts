import { FileTransferService } from '@/core/http/files';
import type { LocalFile, UploadResult } from '@/core/http/httpClient';
import { isRejectedByServer } from '../../kit';

const uploads = new WeakMap<object, Promise<UploadResult>>();

/**
 * Uploads a picked file only once. A retry uses the same upload: files can be large, and the
 * server's record of an earlier try is found by the upload's key.
 */
export const uploadOnce = (file: LocalFile) => {
  const upload = uploads.get(file) ?? FileTransferService.upload(file);
  uploads.set(file, upload);
  upload.catch(() => uploads.delete(file));
  return upload;
};

/**
 * Sends a request that refers to uploaded files. If the server rejects it, the files themselves may
 * be the reason: upload them again for the next try.
 */
export const forgetUploadsIfRejected = async <Result>(
  files: readonly object[],
  send: () => Promise<Result>,
) => {
  try {
    return await send();
  } catch (failure) {
    if (isRejectedByServer(failure)) for (const file of files) uploads.delete(file);
    throw failure;
  }
};

/** Whether any field of a record refers to this upload. */
export const holdsUpload = (record: unknown, uuid: string) =>
  JSON.stringify(record ?? null).includes(uuid);
