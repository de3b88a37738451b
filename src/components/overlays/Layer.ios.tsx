import { useEffect, useEffectEvent, useState, type ReactNode } from 'react';
import { Animated, Keyboard, ScrollView, StyleSheet } from 'react-native';
import { FullWindowOverlay } from 'react-native-screens';
import { useAnimateTo } from '../basics/useAnimateTo';
import type { LayerProps } from './Layer';

/**
 * An iPhone's own modals come one at a time: a sheet that a menu opens while it leaves would never show,
 * and one that closes under an open picker would lock the app.
 */
export const Layer = ({ visible, animationType, children }: LayerProps) =>
  visible && (
    <FullWindowOverlay>
      <Risen duration={animationType === 'fade' ? 200 : 0}>{children}</Risen>
    </FullWindowOverlay>
  );

function Risen({ duration, children }: { duration: number; children: ReactNode }) {
  const [opacity] = useState(() => new Animated.Value(duration ? 0 : 1));
  const glide = useAnimateTo();
  const appear = useEffectEvent(() => {
    // It would lie over the layer.
    Keyboard.dismiss();
    if (duration) glide(opacity, 1, { duration });
  });
  useEffect(() => appear(), []);
  return (
    // Touches end here, and not with what the layer was opened from.
    <Animated.View style={[styles.fill, { opacity }]} onStartShouldSetResponder={() => true}>
      {/* Lists in it don't stand in the page that it was opened from. */}
      <ScrollView.Context value={null}>{children}</ScrollView.Context>
    </Animated.View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
