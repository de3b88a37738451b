import { NavigationContext } from '@react-navigation/native';
import { useEffect } from 'react';
import { platform } from '@/platform/device';
import { useReducedMotion } from '@/platform/motion';
import { DoubleTapGuard } from './DoubleTapGuard';
import { useEscapeKey } from './keys';
import { Layer, type LayerProps } from './Layer';
import { ignoreDoubleTap } from './doubleTaps';

type Props = LayerProps & {
  onEscape?: () => void;
};

/** Covers the whole app, and keeps touches and keys from the screens below. */
export const Overlay = ({
  visible,
  animationType,
  onEscape,
  onBack,
  children,
  ...layer
}: Props) => {
  const isStill = useReducedMotion();
  useEffect(() => (visible ? ignoreDoubleTap : undefined), [visible]);
  return (
    <Layer
      {...layer}
      visible={visible}
      animationType={isStill ? 'none' : animationType}
      onBack={platform === 'web' ? undefined : onBack}
    >
      {visible && (
        // Reset the navigation context: an overlay covers the whole app, so Escape must close it
        // whichever scene is in front.
        <NavigationContext value={undefined}>
          <EscapeKey onPress={onEscape} />
        </NavigationContext>
      )}
      <DoubleTapGuard>{children}</DoubleTapGuard>
    </Layer>
  );
};

/**
 * Mount this component only when the overlay opens: Escape closes the overlay whose `useEscapeKey`
 * was mounted last.
 */
const EscapeKey = ({ onPress }: { onPress?: () => void }) => {
  useEscapeKey(onPress);
  return null;
};
