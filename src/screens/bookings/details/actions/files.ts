import type { FileViewer } from '@/components';
import { logAction } from '@/core/logAction';
import type { StoredFile } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import type { Details } from '../details';

export const files = ({ booking }: Details, viewer: Pick<FileViewer, 'open' | 'show'>) => ({
  onViewAttachments(file: StoredFile) {
    logAction('View Attachment', booking);
    if (file.path) viewer.open(file);
  },
  onDownloadIssueFile(path: string) {
    logAction('Download issue file', booking);
    void viewer.show(() => BookingApi.downloadIssueFile(path));
  },
});
