import { useEffect, useRef, type ReactNode } from 'react';
import { View } from 'react-native';
import { hasPressed } from '../basics/PressArea';
import { DOUBLE_TAP, useUncovering } from './useJustOpened';

export type AfterDoubleTapProps = {
  /** Change it each time that the content is shown again, where it stays mounted in between. */
  opening?: unknown;
  children: ReactNode;
};

/**
 * Takes the second tap of a double one from what has just come up under the finger: it would accept,
 * reject or order something that nobody has read.
 */
export function AfterDoubleTap({ opening, children }: AfterDoubleTapProps) {
  const openedAt = useRef(0);
  const open = () => {
    if (hasPressed()) openedAt.current = Date.now();
  };
  useEffect(open, [opening]);
  useUncovering(open);
  return (
    <View
      onStartShouldSetResponderCapture={() => Date.now() - openedAt.current < DOUBLE_TAP}
      style={{ flex: 1 }}
    >
      {children}
    </View>
  );
}
