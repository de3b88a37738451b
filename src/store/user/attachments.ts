import type { LocalFile, UploadResult } from '@/core/http/httpClient';
import { extensionOfType } from './fileNames';

export const extensionOf = ({ uri, type }: LocalFile) => {
  const extension = uri.slice(uri.lastIndexOf('.') + 1) || 'jpg';
  // In the browser a picked file has an address without a name.
  return /^\w+$/.test(extension) ? extension : extensionOfType(type ?? '') || 'jpg';
};

/** How replies and tickets name an uploaded file; the two services disagree about one field. */
export const attachmentEntries = (uploads: UploadResult[], nameField: 'file_name' | 'filename') =>
  uploads.map(({ rawFile, file }) => ({
    key: file.key,
    extension: extensionOf(rawFile),
    [nameField]: 'attachment',
    name: 'attachment',
  }));
