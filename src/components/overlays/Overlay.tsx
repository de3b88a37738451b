import { NavigationContext } from '@react-navigation/native';
import { useEffect, type ReactNode } from 'react';
import { Modal, type ModalProps } from 'react-native';
import { platform } from '@/platform/device';
import { useReducedMotion } from '@/platform/motion';
import { AfterDoubleTap } from './AfterDoubleTap';
import { useEscapeKey } from './keys';
import { tellOfUncovering } from './useJustOpened';

type Props = {
  visible: boolean;
  /** What it is called by screen readers. */
  label?: string;
  animationType?: ModalProps['animationType'];
  /** What Escape does in the browser. */
  onEscape?: () => void;
  /** What the back key does on Android; nothing without it. */
  onBack?: () => void;
  children: ReactNode;
};

/** Lies over the whole app, scenes included, and takes all touches and keys. */
export const Overlay = ({ visible, label, animationType, onEscape, onBack, children }: Props) => {
  const isStill = useReducedMotion();
  useEffect(() => (visible ? tellOfUncovering : undefined), [visible]);
  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      visible={visible}
      supportedOrientations={allWays}
      aria-label={label}
      animationType={isStill ? 'none' : animationType}
      onRequestClose={platform === 'web' ? undefined : onBack}
    >
      {visible && (
        // It lies over all scenes, whichever is in front.
        <NavigationContext value={undefined}>
          <EscapeKey onPress={onEscape} />
        </NavigationContext>
      )}
      <AfterDoubleTap>{children}</AfterDoubleTap>
    </Modal>
  );
};

/** An iPhone that lies on its side would otherwise turn the whole app upright for it. */
const allWays: ModalProps['supportedOrientations'] = [
  'portrait',
  'portrait-upside-down',
  'landscape',
];

/** Mounted only while the overlay is visible, so that the key goes to the topmost one. */
const EscapeKey = ({ onPress }: { onPress?: () => void }) => {
  useEscapeKey(onPress);
  return null;
};
