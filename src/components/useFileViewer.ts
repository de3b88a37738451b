import { useEffect, useRef, useState } from 'react';
import { FileTransferService } from '@/core/http/fileTransfer';
import { parsedError } from '@/core/http/serviceError';
import type { Booking, StoredFile } from '@/store/bookings/records';
import { openFetched } from '@/store/kit/openFetched';
import { showOutcome } from '@/store/kit/outcomes';

/** A viewer doesn't open over a spinner that is still fading. */
const SPINNER_FADES = 100;

/**
 * Fetches files of the back-end and shows them in the device's viewer; nothing opens any more once the
 * screen is gone. A failure is told, as one of the booking that is given.
 */
export function useFileViewer(booking?: Booking) {
  const [isOpening, setOpening] = useState(false);
  const isGone = useRef(false);
  useEffect(() => {
    isGone.current = false;
    return () => {
      isGone.current = true;
    };
  }, []);

  /** Takes what fetches the file, and gives its path on the device. */
  const show = async (fetchFile: () => Promise<string>) => {
    setOpening(true);
    try {
      const path = await fetchFile();
      setOpening(false);
      await new Promise((fade) => setTimeout(fade, SPINNER_FADES));
      if (!isGone.current) await openFetched(path);
    } catch (failure) {
      setOpening(false);
      showOutcome('warning', parsedError(failure).message, { booking });
    }
  };
  const open = ({ path, type }: StoredFile) =>
    void show(async () => (await FileTransferService.download({ path: path ?? '', type })).path);
  return { isOpening, open, show };
}

export type FileViewer = ReturnType<typeof useFileViewer>;
