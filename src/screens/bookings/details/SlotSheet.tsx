import { useEffect, useRef } from 'react';
import { BottomSheet, type BottomSheetHandle } from '@/components';
import { moderateScale } from '@/core/scaling';
import type { Details } from './details';

type Props = { details: Details; isOpen: boolean; onClose: () => void; onAccept: () => void };

/** The times that a customer offers, one of which an interpreter takes. */
export function SlotSheet({ isOpen, onClose }: Props) {
  const sheet = useRef<BottomSheetHandle>(null);
  useEffect(() => {
    if (isOpen) sheet.current?.open();
    else sheet.current?.close();
  }, [isOpen]);
  return <BottomSheet ref={sheet} height={moderateScale(330)} onLeave={onClose} />;
}
