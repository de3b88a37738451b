import type { RefObject } from 'react';
import { AccessibilityInfo, type HostInstance } from 'react-native';

type Place = RefObject<HostInstance | null>;

/** Moves the focus of the screen reader. */
export const moveFocus = (to: Place) => {
  if (to.current) AccessibilityInfo.sendAccessibilityEvent(to.current, 'focus');
};

// Does nothing on native, where the system moves the focus to a new screen.
export const useFocusHeading = (_heading: Place) => {};
export const useFocusTrap = (_layer: Place, _isOnTop = true) => {};

/** Does nothing on native, where screen readers read out the content of a dialog. */
export const useLabelFromHeading = (_dialog: Place) => {};
