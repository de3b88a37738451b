import { FileTransferService } from '@/core/http/fileTransfer';
import type { LocalFile } from '@/core/http/httpClient';
import { extensionOf } from '../user/attachments';

/**
 * Uploads what the customer attached to the message of an order, and gives the records to send in
 * its place. Nothing when that fails: the order is worth more than its attachments.
 */
export const uploadMessageFiles = async ({ message_files }: { message_files?: LocalFile[] }) => {
  if (!message_files?.length) return undefined;
  try {
    const uploads = await FileTransferService.multipleUpload(message_files);
    return uploads.map(({ rawFile, file }) => {
      const name = rawFile.name || 'attachment';
      return { ...file, extension: extensionOf(rawFile), file_name: name, name };
    });
  } catch {
    return undefined;
  }
};
