import { useEffect } from 'react';
import { askCallPermission } from '@/store/languageLine/permission';

/** Every frame of the app draws the overlay, but each time it opens the user is asked only once. */
let isAsked = false;

export const useCallPermission = (isOpen: boolean) => {
  useEffect(() => {
    if (isOpen && !isAsked) void askCallPermission();
    isAsked = isOpen;
  }, [isOpen]);
};
