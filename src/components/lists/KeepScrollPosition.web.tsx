import { Component } from 'react';
import type { KeepScrollPositionProps } from './KeepScrollPosition';

type Held = { row: Element; top: number } | null;

/** Safari lets rows jump when others come above them; other browsers hold the place themselves. */
const isHeldByBrowser = CSS.supports('overflow-anchor', 'auto');

export class KeepScrollPosition extends Component<KeepScrollPositionProps> {
  scroller = () => this.props.list.current?.getScrollableNode() as HTMLElement | undefined;

  getSnapshotBeforeUpdate(): Held {
    const scroller = this.scroller();
    // At the top, new rows should appear.
    if (isHeldByBrowser || !scroller?.scrollTop) return null;
    const { top } = scroller.getBoundingClientRect();
    const rows = [...scroller.firstElementChild!.children];
    const row = rows.find((each) => each.getBoundingClientRect().bottom > top);
    return row ? { row, top: row.getBoundingClientRect().top } : null;
  }

  componentDidUpdate(_props: KeepScrollPositionProps, _state: unknown, held: Held) {
    if (held?.row.isConnected)
      this.scroller()!.scrollTop += held.row.getBoundingClientRect().top - held.top;
  }

  render() {
    return this.props.children;
  }
}
