import type { Page } from 'playwright-core';

/** Returns the pairs of visible texts that overlap. Waits until the screen has stopped changing. */
export const findOverlappingTexts = (page: Page) =>
  page.evaluate(async () => {
    type Line = { text: string; box: DOMRect };

    const isVisible = (element: Element) =>
      element.checkVisibility({ opacityProperty: true, visibilityProperty: true });

    /** Whether the text is scrolled out of the visible part of a container. */
    function isScrolledOut({ top, bottom }: DOMRect, parent: Element) {
      for (let container: Element | null = parent; container; container = container.parentElement) {
        const box = container.getBoundingClientRect();
        const isClipping = getComputedStyle(container).overflowY !== 'visible';
        if (isClipping && (top < box.top || bottom > box.bottom)) return true;
      }
      return false;
    }

    function findVisibleLines() {
      const lines: Line[] = [];
      const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
      while (walker.nextNode()) {
        const text = walker.currentNode.textContent!;
        const parent = walker.currentNode.parentElement!;
        const isHidden = parent.closest('[aria-hidden=true], [inert]') || !isVisible(parent);
        if (!text.trim() || isHidden) continue;
        const range = document.createRange();
        range.selectNodeContents(walker.currentNode);
        for (const box of range.getClientRects()) {
          if (!isScrolledOut(box, parent)) lines.push({ text, box });
        }
      }
      return lines;
    }

    /**
     * Waits until the visible texts have stayed the same for 300 ms, without a loading indicator.
     */
    async function waitForFinalLines() {
      let lines: Line[] = [];
      let unchangedRounds = 0;
      while (unchangedRounds < 3) {
        await new Promise((resolve) => setTimeout(resolve, 100));
        const previous = JSON.stringify(lines);
        lines = findVisibleLines();
        const isLoading = [...document.querySelectorAll('[role=progressbar]')].some(isVisible);
        const isUnchanged = JSON.stringify(lines) === previous && !isLoading;
        unchangedRounds = isUnchanged ? unchangedRounds + 1 : 0;
      }
      return lines;
    }

    function areOverlapping(one: DOMRect, other: DOMRect) {
      const width = Math.min(one.right, other.right) - Math.max(one.left, other.left);
      const height = Math.min(one.bottom, other.bottom) - Math.max(one.top, other.top);
      // Boxes are larger than their letters: ignore small overlaps.
      return width > 4 && height > 8;
    }

    const lines = await waitForFinalLines();
    return lines.flatMap(({ text, box }, index) =>
      lines
        .slice(index + 1)
        .filter((other) => areOverlapping(box, other.box))
        .map((other) => `${text} / ${other.text}`),
    );
  });
