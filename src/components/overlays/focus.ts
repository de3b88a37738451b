import type { RefObject } from 'react';
import { AccessibilityInfo, type HostInstance } from 'react-native';

type Place = RefObject<HostInstance | null>;

/** Leads screen readers to something that has just appeared. */
export const moveFocus = (to: Place) => {
  if (to.current) AccessibilityInfo.sendAccessibilityEvent(to.current, 'focus');
};

// Phones begin a new screen at its heading, and keep to what lies on top, by themselves.
export const useFocusHeading = (_heading: Place) => {};
export const useFocusTrap = (_layer: Place, _isOnTop = true) => {};

/** Phones tell what a dialog is by reading it. */
export const useLabelFromHeading = (_dialog: Place) => {};
