import { NavigationContext } from '@react-navigation/native';
import { useEffect } from 'react';
import { platform } from '@/platform/device';
import { useReducedMotion } from '@/platform/motion';
import { DoubleTapGuard } from './DoubleTapGuard';
import { useEscapeKey } from './keys';
import { Layer, type LayerProps } from './Layer';
import { notifyOverlayClosed } from './useJustOpened';

type Props = LayerProps & {
  /** What Escape does in the browser. */
  onEscape?: () => void;
};

/** Lies over the whole app, scenes included, and takes all touches and keys. */
export const Overlay = ({
  visible,
  animationType,
  onEscape,
  onBack,
  children,
  ...layer
}: Props) => {
  const isStill = useReducedMotion();
  useEffect(() => (visible ? notifyOverlayClosed : undefined), [visible]);
  return (
    <Layer
      {...layer}
      visible={visible}
      animationType={isStill ? 'none' : animationType}
      onBack={platform === 'web' ? undefined : onBack}
    >
      {visible && (
        // It lies over all scenes, whichever is in front.
        <NavigationContext value={undefined}>
          <EscapeKey onPress={onEscape} />
        </NavigationContext>
      )}
      <DoubleTapGuard>{children}</DoubleTapGuard>
    </Layer>
  );
};

/** Mounted only while the overlay is visible, so that the key goes to the topmost one. */
const EscapeKey = ({ onPress }: { onPress?: () => void }) => {
  useEscapeKey(onPress);
  return null;
};
