import { useEffect, useLayoutEffect, useRef, type RefObject } from 'react';
import type { HostInstance } from 'react-native';
import { get } from '@/i18n';

/** Moves the focus of the keyboard and the screen reader to an element. */
export const moveFocus = (to: RefObject<HostInstance | null>) => {
  if (to.current) focusWithoutRing(to.current as HTMLElement & HostInstance);
};

const isHidden = (element: EventTarget | null) =>
  element instanceof Element && element.closest('[aria-hidden="true"]') !== null;

/**
 * Focuses an element that isn't a control, without a focus ring. The Tab key and screen readers
 * continue from there.
 */
const focusWithoutRing = (element: HTMLElement) => {
  element.tabIndex = -1;
  element.style.outline = 'none';
  element.focus({ preventScroll: true });
};

/**
 * Moves the focus to the heading of a new screen, also if the heading renders late. Does nothing if
 * the user has already moved the focus.
 */
export const useFocusHeading = (heading: RefObject<HTMLElement | null>) => {
  useEffect(() => {
    if (heading.current && document.activeElement?.contains(heading.current))
      focusWithoutRing(heading.current);
  }, [heading]);
};

const opensKeyboard = (element: Element) =>
  element.matches('input, textarea') && matchMedia('(pointer: coarse)').matches;

/** Whether the button leads away from the scene: back, or to the side menu. */
const leavesScene = (element: Element) =>
  [get('BACK'), get('MENU_BUTTON')].includes(element.getAttribute('aria-label') ?? '');

/**
 * Returns the visible heading. The scene can contain hidden scenes, which have their own headings.
 */
const headingIn = (scene: Element) =>
  [...scene.querySelectorAll('h1')].find((each) => !isHidden(each));

/**
 * Restores the focus when the user returns to a scene. When a new scene opens, moves the focus to
 * its heading.
 */
export const useRestoreFocus = (scene: RefObject<HTMLElement | null>, isInFront: boolean) => {
  const lastFocused = useRef<HTMLElement>(undefined);
  // `useFocusHeading` does nothing while the focus is still in the previous scene. A layout effect
  // moves the focus before that hook runs.
  useLayoutEffect(() => {
    const element = scene.current;
    if (!isInFront || !element) return;
    const last = lastFocused.current;
    // After the page was loaded, leave the focus at the start of the page, as browsers do.
    if (!last && document.activeElement === document.body) return;
    if (last && !opensKeyboard(last)) last.focus({ preventScroll: true });
    if (element.contains(document.activeElement)) return;
    const heading = headingIn(element);
    if (heading) return focusWithoutRing(heading);
    focusWithoutRing(element);
    // When the scene loses the focus, make it unfocusable again. Otherwise each click inside would
    // focus the scene, and Page Up and Page Down wouldn't scroll the clicked list.
    element.addEventListener('blur', () => element.removeAttribute('tabindex'), { once: true });
  }, [scene, isInFront]);
  useEffect(() => {
    const element = scene.current;
    if (!isInFront || !element) return;
    const remember = ({ target }: FocusEvent) => {
      if (target !== element) lastFocused.current = target as HTMLElement;
    };
    element.addEventListener('focusin', remember);
    return () => {
      if (!lastFocused.current || leavesScene(lastFocused.current)) lastFocused.current = element;
      element.removeEventListener('focusin', remember);
    };
  }, [scene, isInFront]);
};

/**
 * Moves the focus into an overlay, and keeps the Tab key inside. When the overlay closes, the focus
 * returns to the previous element.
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

/**
 * Labels a dialog with its heading. Without a heading, the label is the name of the app, as for
 * system dialogs.
 */
export const useLabelFromHeading = (dialog: RefObject<HTMLElement | null>) => {
  useEffect(() => {
    const heading = dialog.current?.querySelector('h1, h2, h3, [role="heading"]');
    dialog.current?.setAttribute('aria-label', heading?.textContent ?? get('APP_NAME'));
  });
};
