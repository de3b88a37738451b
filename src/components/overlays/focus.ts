import type { RefObject } from 'react';
import { AccessibilityInfo, type HostInstance } from 'react-native';

/** Leads screen readers to something that has just appeared. */
export const moveFocus = (to: RefObject<HostInstance | null>) => {
  if (to.current) AccessibilityInfo.sendAccessibilityEvent(to.current, 'focus');
};

/** Phones keep to what lies on top by themselves. */
export const useHeldFocus = (_layer: RefObject<HostInstance | null>, _isOnTop = true) => {};
