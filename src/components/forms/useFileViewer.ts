import { useEffect, useRef, useState } from 'react';
import { FileTransferService } from '@/core/http/fileTransfer';
import { parsedError } from '@/core/http/serviceError';
import type { Booking, StoredFile } from '@/store/bookings/records';
import { openDownload, showMessage } from '@/store/kit';

/** The file viewer can't open over a spinner that is still fading out. */
const SPINNER_FADE_MS = 100;

/**
 * Downloads files and opens them in the device's viewer, unless the user has left the screen
 * meanwhile. Error messages name the given booking.
 */
export function useFileViewer(booking?: Booking) {
  const [isOpening, setOpening] = useState(false);
  const isUnmounted = useRef(false);
  useEffect(() => {
    isUnmounted.current = false;
    return () => {
      isUnmounted.current = true;
    };
  }, []);

  const show = async (fetchFile: () => Promise<string>) => {
    setOpening(true);
    try {
      const path = await fetchFile();
      setOpening(false);
      await new Promise((resolve) => setTimeout(resolve, SPINNER_FADE_MS));
      if (!isUnmounted.current) await openDownload(path);
    } catch (failure) {
      setOpening(false);
      showMessage('warning', parsedError(failure).message, { bookingIds: booking && [booking.id] });
    }
  };
  const open = ({ path, type }: StoredFile) =>
    void show(async () => (await FileTransferService.download({ path: path ?? '', type })).path);
  return { isOpening, open, show };
}

export type FileViewer = ReturnType<typeof useFileViewer>;
