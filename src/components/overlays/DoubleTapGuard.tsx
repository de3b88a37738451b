import { useEffect, useRef } from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';
import { hasPressed } from '../basics/hasPressed';
import { DOUBLE_TAP_MS, useOnUncovered } from './doubleTaps';

export type DoubleTapGuardProps = ViewProps & {
  /**
   * For content that stays mounted while it is hidden: change this value each time the content
   * appears, so that the guard starts again.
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
    if (hasPressed()) openedAt.current = Date.now();
  };
  useEffect(open, [opening]);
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
