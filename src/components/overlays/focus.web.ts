import { useEffect, type RefObject } from 'react';
import type { HostInstance } from 'react-native';

/** Leads keys and screen readers to something that has just appeared. */
export const moveFocus = (to: RefObject<HostInstance | null>) => to.current?.focus();

const isHidden = (element: EventTarget | null) =>
  element instanceof Element && element.closest('[aria-hidden="true"]') !== null;

/**
 * Moves the focus into what lies on top and keeps the Tab key in it. Afterwards the focus goes back
 * to where it was.
 */
export const useHeldFocus = (layer: RefObject<HTMLElement | null>, isOnTop = true) => {
  useEffect(() => {
    if (!isOnTop) return;
    const before = document.activeElement;
    if (!layer.current?.contains(before)) layer.current?.focus();
    const bringBack = ({ target }: FocusEvent) => {
      if (isHidden(target) && !isHidden(layer.current)) layer.current?.focus();
    };
    document.addEventListener('focusin', bringBack);
    return () => {
      document.removeEventListener('focusin', bringBack);
      if (before instanceof HTMLElement) before.focus();
    };
  }, [layer, isOnTop]);
};
