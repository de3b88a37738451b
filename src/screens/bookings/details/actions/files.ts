import { FileTransferService } from '@/core/http/fileTransfer';
import { parsedError } from '@/core/http/serviceError';
import { openFile } from '@/platform/files';
import type { StoredFile } from '@/store/bookings/records';
import { BookingApi } from '@/store/bookings/services';
import { showOutcome } from '@/store/kit/outcomes';
import { logAction } from '../../card/actions';
import type { Details } from '../details';

/** Fetches a file under the screen's spinner; undefined once the screen is gone. */
export type Fetching = (fetchFile: () => Promise<string>) => Promise<string | undefined>;

/** A viewer doesn't open over a spinner that is still fading. */
const SPINNER_FADES = 100;

export function files({ booking }: Details, fetching: Fetching) {
  const show = async (fetchFile: () => Promise<string>) => {
    try {
      const path = await fetching(fetchFile);
      if (!path) return;
      await new Promise((fade) => setTimeout(fade, SPINNER_FADES));
      await openFile(path);
    } catch (failure) {
      showOutcome('warning', parsedError(failure).message, { booking });
    }
  };
  return {
    onViewAttachments({ path, type }: StoredFile) {
      logAction('View Attachment', booking);
      if (path) void show(async () => (await FileTransferService.download({ path, type })).path);
    },
    onDownloadIssueFile(path: string) {
      logAction('Download issue file', booking);
      void show(() => BookingApi.downloadIssueFile(path));
    },
  };
}
