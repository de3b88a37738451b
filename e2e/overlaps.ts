import type { Page } from 'playwright-core';

/**
 * Returns the pairs of visible texts that overlap, after the screen has finished loading and
 * moving.
 */
export const overlaps = (page: Page) =>
  page.evaluate(async () => {
    const isVisible = (element: Element) =>
      element.checkVisibility({ opacityProperty: true, visibilityProperty: true });

    /** Whether the text is scrolled out of the visible part of its container. */
    const isClipped = ({ top, bottom }: DOMRect, inside: Element) => {
      for (let holder: Element | null = inside; holder; holder = holder.parentElement) {
        const box = holder.getBoundingClientRect();
        const clips = getComputedStyle(holder).overflowY !== 'visible';
        if (clips && (top < box.top || bottom > box.bottom)) return true;
      }
      return false;
    };

    const visibleLines = () => {
      const lines: { text: string; box: DOMRect }[] = [];
      const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
      while (walker.nextNode()) {
        const { textContent: text, parentElement } = walker.currentNode;
        const parent = parentElement!;
        if (!text?.trim() || parent.closest('[aria-hidden=true], [inert]') || !isVisible(parent))
          continue;
        const range = document.createRange();
        range.selectNodeContents(walker.currentNode);
        for (const box of range.getClientRects())
          if (!isClipped(box, parent)) lines.push({ text, box });
      }
      return lines;
    };

    let lines = visibleLines();
    for (let before = '', still = 0; still < 3;) {
      await new Promise((wait) => setTimeout(wait, 100));
      lines = visibleLines();
      const isLoading = [...document.querySelectorAll('[role=progressbar]')].some(isVisible);
      const now = JSON.stringify(lines);
      still = now === before && !isLoading ? still + 1 : 0;
      before = now;
    }
    return lines.flatMap(({ text, box }, place) =>
      lines.slice(place + 1).flatMap(({ text: other, box: { left, right, top, bottom } }) => {
        const width = Math.min(box.right, right) - Math.max(box.left, left);
        const height = Math.min(box.bottom, bottom) - Math.max(box.top, top);
        return width > 4 && height > 8 ? `${text} / ${other}` : [];
      }),
    );
  });
