import { useEffect, type RefObject } from 'react';

const isHidden = (element: EventTarget | null) =>
  element instanceof Element && element.closest('[aria-hidden="true"]') !== null;

/**
 * The Tab key doesn't leave what lies on top for the scenes under it, which are hidden meanwhile.
 * Who typed or pressed there before goes on there afterwards.
 */
export const useHeldFocus = (layer: RefObject<HTMLElement | null>) => {
  useEffect(() => {
    const before = document.activeElement;
    const bringBack = ({ target }: FocusEvent) => {
      if (isHidden(target) && !isHidden(layer.current)) layer.current?.focus();
    };
    document.addEventListener('focusin', bringBack);
    return () => {
      document.removeEventListener('focusin', bringBack);
      if (before instanceof HTMLElement) before.focus();
    };
  }, [layer]);
};
