import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';
import { hasPressed } from '../basics/hasPressed';
import { DOUBLE_TAP_MS, useOnUncovered } from './doubleTaps';

export type DoubleTapGuardProps = ViewProps & {
  /**
   * For content that stays mounted: change this value each time the content appears or moves, so
   * that the guard starts again.
   */
  opening?: unknown;
};

/**
 * Ignores presses on content that has just appeared. The second tap of a double tap could otherwise
 * accept, reject or order something that the user hasn't read.
 */
export function DoubleTapGuard({ opening, style = styles.fill, ...view }: DoubleTapGuardProps) {
  const openedAt = useRef(0);
  const open = () => {
    openedAt.current = Date.now();
  };
  const [firstOpening] = useState(opening);
  useEffect(() => {
    // Before the first press in the app, there is no double tap to ignore. But if the content moves,
    // even the first press can hit the wrong button.
    if (hasPressed() || opening !== firstOpening) open();
  }, [opening, firstOpening]);
  useOnUncovered(open);
  return (
    <View
      {...view}
      onStartShouldSetResponderCapture={() => Date.now() - openedAt.current < DOUBLE_TAP_MS}
      style={style}
    />
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
