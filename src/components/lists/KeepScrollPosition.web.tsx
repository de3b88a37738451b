import { Component } from 'react';
import type { KeepScrollPositionProps } from './KeepScrollPosition';

type Anchor = { row: Element; top: number } | null;

/**
 * With scroll anchoring, the browser itself keeps the visible rows in place when rows are added
 * above them. Safari doesn't support it.
 */
const hasScrollAnchoring = CSS.supports('overflow-anchor', 'auto');

export class KeepScrollPosition extends Component<KeepScrollPositionProps> {
  scroller = () => this.props.list.current?.getScrollableNode() as HTMLElement | undefined;

  getSnapshotBeforeUpdate(): Anchor {
    const scroller = this.scroller();
    // At the top of the list, don't keep the scroll position: it would hide new first rows.
    if (hasScrollAnchoring || !scroller?.scrollTop) return null;
    const { top } = scroller.getBoundingClientRect();
    const rows = [...scroller.firstElementChild!.children];
    const row = rows.find((each) => each.getBoundingClientRect().bottom > top);
    return row ? { row, top: row.getBoundingClientRect().top } : null;
  }

  componentDidUpdate(_props: KeepScrollPositionProps, _state: unknown, anchor: Anchor) {
    if (anchor?.row.isConnected)
      this.scroller()!.scrollTop += anchor.row.getBoundingClientRect().top - anchor.top;
  }

  render() {
    return this.props.children;
  }
}
