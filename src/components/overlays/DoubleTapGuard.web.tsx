import { useReducer } from 'react';
import { StyleSheet, View } from 'react-native';
import type { DoubleTapGuardProps } from './DoubleTapGuard';
import { useJustOpened, useOnUncovered } from './doubleTaps';

/**
 * Uses `pointerEvents`, because `onStartShouldSetResponderCapture` doesn't keep a browser from
 * clicking the children.
 */
export function DoubleTapGuard({ opening, style = styles.fill, ...view }: DoubleTapGuardProps) {
  const [uncoveredCount, countUncovered] = useReducer((count: number) => count + 1, 0);
  useOnUncovered(countUncovered);
  const isNew = useJustOpened(`${opening} ${uncoveredCount}`);
  return <View {...view} style={[style, isNew && styles.untouched]} />;
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  untouched: { pointerEvents: 'none' },
});
