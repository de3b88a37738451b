import { extensionOf } from '@/core/http/fileNames';
import type { LocalFile, UploadResult } from '@/core/http/fileStorage';
import { FileTransferService } from '@/core/http/fileTransfer';
import { isRejectedByServer } from '../../kit';
import type { Attachment, BookingOrder } from '../forms';
import type { StoredFile } from '../records';

const uploads = new WeakMap<object, Promise<UploadResult>>();

/**
 * Uploads a picked file only once, even if the user tries again. The retry then has the same upload
 * key, which shows whether the first attempt has saved the record.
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

export const holdsUpload = (record: unknown, uuid: string) =>
  JSON.stringify(record ?? null).includes(uuid);

type Attached = LocalFile | Attachment | StoredFile;

/** Documents with a `uuid` were already uploaded when the user picked them. */
const isLocal = (file: Attached): file is LocalFile =>
  'uri' in file && !!file.uri && !('uuid' in file);

const defaultName = ({ name }: LocalFile) => name || 'attachment';

/**
 * Uploads local files, and returns the records to send. Files that are already stored are returned
 * unchanged.
 */
export const uploadFiles = async (
  files?: readonly Attached[],
  nameOf = defaultName,
  upload = FileTransferService.upload,
) =>
  files &&
  Promise.all(
    files.map(async (attached) => {
      if (!isLocal(attached)) return attached;
      const { rawFile, file } = await upload(attached);
      const name = nameOf(rawFile);
      return { ...file, extension: extensionOf(rawFile), file_name: name, name };
    }),
  );

/** For an immediate booking: if an upload fails, the order is placed without files. */
export const uploadMessageFiles = async ({
  message_files,
}: Pick<BookingOrder, 'message_files'>) => {
  if (!message_files?.length) return undefined;
  try {
    return await uploadFiles(message_files);
  } catch {
    return undefined;
  }
};
