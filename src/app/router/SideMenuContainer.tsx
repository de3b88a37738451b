import { useRef, type ReactNode } from 'react';
import { Platform, StyleSheet, View, type HostInstance } from 'react-native';
import { DoubleTapGuard } from '@/components/overlays/DoubleTapGuard';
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
  // On the web, `aria-hidden` doesn't keep the keyboard away. On native it is enough, and the menu
  // must be visible while a swipe opens it.
  closedMenu: Platform.select({ web: { visibility: 'hidden' } as object, default: {} }),
});
