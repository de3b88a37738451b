import type { RefObject } from 'react';
import { AccessibilityInfo, type HostInstance } from 'react-native';

/** Leads screen readers to something that has just appeared. */
export const moveFocus = (to: RefObject<HostInstance | null>) => {
  if (to.current) AccessibilityInfo.sendAccessibilityEvent(to.current, 'focus');
};
