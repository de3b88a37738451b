import { memo, useRef, type ReactNode } from 'react';
import { StyleSheet, View, type ColorValue, type HostInstance } from 'react-native';
import { useEscapeKey } from './useEscapeKey';
import { useHeldFocus } from './useHeldFocus';

type Props = {
  children?: ReactNode;
  /** Lies over the dimming that is always there; transparent keeps only that. */
  backgroundColor?: ColorValue;
  /**
   * What the Escape key does in the browser, for content that may be left that way. The back key is
   * answered by the frame inside, or by `useBackKey`; otherwise it leaves the scene.
   */
  onEscape?: () => void;
  /** While something lies over it that dims the screen itself. */
  isHidden?: boolean;
};

/** Dims the screen behind what a modal scene shows. */
export const LightBoxModal = memo(function LightBoxModal({
  children,
  backgroundColor = 'rgba(0, 0, 0, 0.6)',
  onEscape,
  isHidden,
}: Props) {
  const layer = useRef<HostInstance>(null);
  useEscapeKey(onEscape, { leavesBack: true });
  useHeldFocus(layer);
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
});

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
