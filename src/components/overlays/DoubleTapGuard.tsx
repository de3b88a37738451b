import { useEffect, useRef } from 'react';
import { StyleSheet, View, type ViewProps } from 'react-native';
import { hasPressed } from '../basics/PressArea';
import { DOUBLE_TAP, useOnOverlayClosed } from './useJustOpened';

export type DoubleTapGuardProps = ViewProps & {
  /** Change it each time that the content is shown again, where it stays mounted in between. */
  opening?: unknown;
};

/**
 * Takes the second tap of a double one from what has just come up under the finger: it would accept,
 * reject or order something that nobody has read.
 */
export function DoubleTapGuard({ opening, style = styles.fill, ...place }: DoubleTapGuardProps) {
  const openedAt = useRef(0);
  const open = () => {
    if (hasPressed()) openedAt.current = Date.now();
  };
  useEffect(open, [opening]);
  useOnOverlayClosed(open);
  return (
    <View
      {...place}
      onStartShouldSetResponderCapture={() => Date.now() - openedAt.current < DOUBLE_TAP}
      style={style}
    />
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
