import { useReducer } from 'react';
import { StyleSheet, View } from 'react-native';
import type { DoubleTapGuardProps } from './DoubleTapGuard';
import { useJustOpened, useOnOverlayClosed } from './useJustOpened';

/**
 * The web version. Browsers click the element under the mouse without asking its parents, so this
 * uses `pointer-events`.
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
