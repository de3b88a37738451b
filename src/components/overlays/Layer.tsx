import type { ReactNode } from 'react';
import { Modal, type ModalProps } from 'react-native';

export type LayerProps = {
  visible: boolean;
  label: string;
  animationType?: ModalProps['animationType'];
  /** Called for Android's back key. */
  onBack?: () => void;
  children: ReactNode;
};

/** Renders its children over the whole window, and keeps touches from the screen below. */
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
