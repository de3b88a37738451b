import { useState } from 'react';
import { FileTransferService } from '@/core/http/fileTransfer';
import { parsedError } from '@/core/http/serviceError';
import type { StoredFile } from '@/store/bookings/records';
import { openFetched } from '@/store/kit/openFetched';
import { showOutcome } from '@/store/kit/outcomes';

/** A viewer doesn't open over a spinner that is still there. */
const SPINNER_GOES = 100;

/** Shows a stored receipt in the device's viewer. */
export function useReceipt() {
  const [isOpening, setOpening] = useState(false);
  const open = async ({ path, type }: StoredFile) => {
    setOpening(true);
    try {
      const file = await FileTransferService.download({ path: path ?? '', type });
      setOpening(false);
      await new Promise((next) => setTimeout(next, SPINNER_GOES));
      await openFetched(file.path);
    } catch (failure) {
      setOpening(false);
      showOutcome('warning', parsedError(failure).message);
    }
  };
  return { isOpening, open };
}
