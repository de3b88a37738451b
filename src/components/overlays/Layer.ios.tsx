import { useEffect, useEffectEvent, useState, type ReactNode } from 'react';
import { Animated, Keyboard, ScrollView, StyleSheet } from 'react-native';
import { FullWindowOverlay } from 'react-native-screens';
import { useAnimateTo } from '../basics/useAnimateTo';
import type { LayerProps } from './Layer';

/**
 * Doesn't use native modals, because iOS shows only one at a time: a sheet opened from a closing
 * menu would never appear, and a sheet that closes under an open picker would block the app.
 */
export const Layer = ({ visible, animationType, children }: LayerProps) =>
  visible && (
    <FullWindowOverlay>
      <FadingLayer duration={animationType === 'fade' ? 200 : 0}>{children}</FadingLayer>
    </FullWindowOverlay>
  );

function FadingLayer({ duration, children }: { duration: number; children: ReactNode }) {
  const [opacity] = useState(() => new Animated.Value(duration ? 0 : 1));
  const animateTo = useAnimateTo();
  const appear = useEffectEvent(() => {
    // Close the keyboard, which would cover this layer.
    Keyboard.dismiss();
    if (duration) animateTo(opacity, 1, { duration });
  });
  useEffect(() => appear(), []);
  return (
    // Don't pass touches on to the component that opened the layer.
    <Animated.View style={[styles.fill, { opacity }]} onStartShouldSetResponder={() => true}>
      {/*
       * Reset the context of the screen below: otherwise, React Native logs an error for lists in
       * this layer, as if they were nested in the scroll view of that screen.
       */}
      <ScrollView.Context value={null}>{children}</ScrollView.Context>
    </Animated.View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
