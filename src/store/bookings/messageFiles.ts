import { FileTransferService } from '@/core/http/fileTransfer';
import type { LocalFile } from '@/core/http/httpClient';
import { extensionOf } from '@/core/http/files';
import type { Attachment } from './forms';
import type { StoredFile } from './records';

type Attached = LocalFile | Attachment | StoredFile;

const isLocal = (file: Attached): file is LocalFile => 'uri' in file && !!file.uri;

const ownName = ({ name }: LocalFile) => name || 'attachment';

/** Uploads what lies on the device, and gives the records to send. What is stored already stays as it is. */
export const uploadFiles = async (files?: readonly Attached[], nameOf = ownName) =>
  files &&
  Promise.all(
    files.map(async (attached) => {
      if (!isLocal(attached)) return attached;
      const { rawFile, file } = await FileTransferService.upload(attached);
      const name = nameOf(rawFile);
      return { ...file, extension: extensionOf(rawFile), file_name: name, name };
    }),
  );

/**
 * The same for an immediate call, which is worth more than the files of its message: nothing when
 * that fails.
 */
export const uploadMessageFiles = async ({ message_files }: { message_files?: LocalFile[] }) => {
  if (!message_files?.length) return undefined;
  try {
    return await uploadFiles(message_files);
  } catch {
    return undefined;
  }
};
