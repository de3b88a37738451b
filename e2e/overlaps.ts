import type { Page } from 'playwright-core';

/** Pairs of texts on the screen that lie over each other, once nothing there loads or moves any more. */
export const overlaps = (page: Page) =>
  page.evaluate(async () => {
    const isSeen = (element: Element) =>
      element.checkVisibility({ opacityProperty: true, visibilityProperty: true });

    /** What has been scrolled away lies under bars. */
    const isCut = ({ top, bottom }: DOMRect, inside: Element) => {
      for (let holder: Element | null = inside; holder; holder = holder.parentElement) {
        const room = holder.getBoundingClientRect();
        const isHeld = getComputedStyle(holder).overflowY !== 'visible';
        if (isHeld && (top < room.top || bottom > room.bottom)) return true;
      }
      return false;
    };

    const linesOf = () => {
      const lines: { text: string; box: DOMRect }[] = [];
      const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
      while (walker.nextNode()) {
        const { textContent: text, parentElement } = walker.currentNode;
        const parent = parentElement!;
        if (!text?.trim() || parent.closest('[aria-hidden=true], [inert]') || !isSeen(parent))
          continue;
        const range = document.createRange();
        range.selectNodeContents(walker.currentNode);
        for (const box of range.getClientRects())
          if (!isCut(box, parent)) lines.push({ text, box });
      }
      return lines;
    };

    let lines = linesOf();
    for (let before = '', still = 0; still < 3;) {
      await new Promise((wait) => setTimeout(wait, 100));
      lines = linesOf();
      const isLoading = [...document.querySelectorAll('[role=progressbar]')].some(isSeen);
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
