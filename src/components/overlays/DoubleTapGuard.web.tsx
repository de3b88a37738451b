import { useReducer } from 'react';
import { StyleSheet, View } from 'react-native';
import type { DoubleTapGuardProps } from './DoubleTapGuard';
import { useJustOpened, useOnOverlayClosed } from './useJustOpened';

/**
 * The web version. Uses `pointerEvents`, because `onStartShouldSetResponderCapture` doesn't keep a
 * browser from clicking the children.
 */
export function DoubleTapGuard({ opening, style = styles.fill, ...view }: DoubleTapGuardProps) {
  const [turn, uncover] = useReducer((turns: number) => turns + 1, 0);
  useOnOverlayClosed(uncover);
  const isNew = useJustOpened(`${opening} ${turn}`);
  return <View {...view} style={[style, isNew && styles.untouched]} />;
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  untouched: { pointerEvents: 'none' },
});
