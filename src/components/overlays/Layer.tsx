import type { ReactNode } from 'react';
import { Modal, type ModalProps } from 'react-native';

export type LayerProps = {
  visible: boolean;
  /** What it is called by screen readers. */
  label: string;
  animationType?: ModalProps['animationType'];
  /** What Android's back key does; nothing without it. */
  onBack?: () => void;
  children: ReactNode;
};

/** What lies over the whole window, and takes all touches. */
export const Layer = ({ label, onBack, ...modal }: LayerProps) => (
  <Modal
    transparent
    statusBarTranslucent
    navigationBarTranslucent
    aria-label={label}
    onRequestClose={onBack}
    {...modal}
  />
);
