import { useEffect, useRef, type ReactNode } from 'react';
import { Platform, StyleSheet, View, type HostInstance } from 'react-native';
import { DoubleTapGuard } from '@/components/overlays/DoubleTapGuard';
import { ignoreDoubleTap } from '@/components/overlays/doubleTaps';
import { useFocusTrap } from '@/components/overlays/focus';
import { useDrawerStatus } from './navigators';

/**
 * While the menu is closed, hides it from the keyboard and screen readers. While it is open, hides
 * the rest of the app from them.
 */
export function SideMenuContainer({ children }: { children: ReactNode }) {
  const isOpen = useDrawerStatus() === 'open';
  const menu = useRef<HostInstance>(null);
  useFocusTrap(menu, isOpen);
  useEffect(ignoreDoubleTap, [isOpen]);
  return (
    <View
      ref={menu}
      role="navigation"
      tabIndex={-1}
      aria-hidden={!isOpen}
      style={[styles.menu, !isOpen && styles.closedMenu]}
    >
      <DoubleTapGuard opening={isOpen}>{children}</DoubleTapGuard>
    </View>
  );
}

const styles = StyleSheet.create({
  menu: { flex: 1, outlineStyle: 'solid', outlineColor: 'transparent' },
  // In browsers, the Tab key reaches buttons despite `aria-hidden`, so the closed menu must be
  // hidden. Native apps keep it visible, because a swipe can open it.
  closedMenu: Platform.select({ web: { visibility: 'hidden' } as object, default: {} }),
});
