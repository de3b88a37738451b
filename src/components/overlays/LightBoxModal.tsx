import { useRef, type ReactNode } from 'react';
import { StyleSheet, View, type ColorValue, type HostInstance } from 'react-native';
import { useFocusTrap, useLabelFromHeading } from './focus';
import { useEscapeKey } from './keys';

export type LightBoxModalProps = {
  children?: ReactNode;
  backgroundColor?: ColorValue;
  /**
   * Called for the Escape key on web. For the back key, use a `SceneFrame` or `useBackKey` inside.
   */
  onEscape?: () => void;
  /** Hides the modal while another one covers it, so that the screen isn't dimmed twice. */
  isHidden?: boolean;
};

/** A dialog over the current screen, which it dims. Keeps the keyboard focus inside on the web. */
export function LightBoxModal({
  children,
  backgroundColor = 'rgba(0, 0, 0, 0.6)',
  onEscape,
  isHidden,
}: LightBoxModalProps) {
  const layer = useRef<HostInstance>(null);
  useEscapeKey(onEscape, { ignoresBackButton: true });
  useFocusTrap(layer);
  useLabelFromHeading(layer);
  return (
    <View
      ref={layer}
      tabIndex={-1}
      role="dialog"
      aria-modal
      accessibilityViewIsModal
      style={[styles.outer, isHidden && styles.hidden]}
    >
      <View style={[styles.inner, { backgroundColor }]}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  outer: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    width: '100%',
    height: '100%',
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(52,52,52,0.5)',
    zIndex: 100000,
    outlineStyle: 'solid',
    outlineColor: 'transparent',
  },
  hidden: { opacity: 0 },
  inner: { width: '100%', height: '100%' },
});
