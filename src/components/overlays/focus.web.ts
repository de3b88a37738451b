import { useEffect, useLayoutEffect, useRef, type RefObject } from 'react';
import type { HostInstance } from 'react-native';
import { get } from '@/i18n';

/** Leads keys and screen readers to something that has just appeared. */
export const moveFocus = (to: RefObject<HostInstance | null>) => to.current?.focus();

const isHidden = (element: EventTarget | null) =>
  element instanceof Element && element.closest('[aria-hidden="true"]') !== null;

/** Without a mark: it has the focus only so that keys and screen readers go on from there. */
const beginAt = (element: HTMLElement) => {
  element.tabIndex = -1;
  element.style.outline = 'none';
  element.focus({ preventScroll: true });
};

/** A new screen begins at its heading, also when that comes late, unless somebody is further on. */
export const useFocusHeading = (heading: RefObject<HTMLElement | null>) => {
  useEffect(() => {
    if (heading.current && document.activeElement?.contains(heading.current))
      beginAt(heading.current);
  }, [heading]);
};

/** On a touch phone it would open the keyboard. */
const opensKeyboard = (element: Element) =>
  element.matches('input, textarea') && matchMedia('(pointer: coarse)').matches;

/** The buttons by which people leave a scene, and not only look at something else for a while. */
const isWayOut = (element: Element) =>
  [get('BACK'), get('MENU_BUTTON')].includes(element.getAttribute('aria-label') ?? '');

/** That of the screen in front: others may lie under it. */
const headingIn = (scene: Element) =>
  [...scene.querySelectorAll('h1')].find((each) => !isHidden(each));

/** Whoever comes back to a scene goes on where they were, and who opens it anew begins it anew. */
export const useRestoreFocus = (scene: RefObject<HTMLElement | null>, isInFront: boolean) => {
  const last = useRef<HTMLElement>(undefined);
  // Before anything in the scene looks where the focus is.
  useLayoutEffect(() => {
    const { current } = scene;
    if (!isInFront || !current) return;
    // The first screen of a page waits for nothing.
    if (!last.current && document.activeElement === document.body) return;
    if (last.current && !opensKeyboard(last.current)) last.current.focus({ preventScroll: true });
    if (current.contains(document.activeElement)) return;
    const heading = headingIn(current);
    if (heading) return beginAt(heading);
    beginAt(current);
    // Page keys scroll what was clicked on only where nothing around it has the focus.
    current.addEventListener('blur', () => current.removeAttribute('tabindex'), { once: true });
  }, [scene, isInFront]);
  useEffect(() => {
    const { current } = scene;
    if (!isInFront || !current) return;
    const remember = ({ target }: FocusEvent) => {
      if (target !== current) last.current = target as HTMLElement;
    };
    current.addEventListener('focusin', remember);
    return () => {
      if (!last.current || isWayOut(last.current)) last.current = current;
      current.removeEventListener('focusin', remember);
    };
  }, [scene, isInFront]);
};

/**
 * Moves the focus into what lies on top and keeps the Tab key in it. Afterwards the focus goes back
 * to where it was.
 */
export const useFocusTrap = (layer: RefObject<HTMLElement | null>, isOnTop = true) => {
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

/** A dialog is called by its heading; a message without one by the app's name, as those of the system are. */
export const useLabelFromHeading = (dialog: RefObject<HTMLElement | null>) => {
  useEffect(() => {
    const heading = dialog.current?.querySelector('h1, h2, h3, [role="heading"]');
    dialog.current?.setAttribute('aria-label', heading?.textContent ?? get('APP_NAME'));
  });
};
