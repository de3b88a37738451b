import { useLayoutEffect, useRef, useState } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent, ScrollViewInstance } from 'react-native';

/** Pages side by side in a scroller, which follows the page in front unless a finger turns it. */
export function usePages(first: number, firstWidth: number) {
  const [page, showPage] = useState(first);
  const [{ width, start }, setRoom] = useState({
    width: firstWidth,
    start: { x: first * firstWidth, y: 0 },
  });
  const ref = useRef<ScrollViewInstance>(null);
  /** Where the scroller says that it stands. */
  const reported = useRef<number>(undefined);

  // Before anybody sees another page: in browsers every scroller begins at its start.
  useLayoutEffect(() => {
    if (reported.current !== page) ref.current?.scrollTo({ x: page * width, animated: false });
  }, [page, width]);

  const setWidth = (next: number) => {
    // What isn't laid out has no width.
    if (!next || next === width) return;
    reported.current = undefined;
    setRoom({ width: next, start: { x: page * next, y: 0 } });
  };
  const onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    reported.current = Math.round(nativeEvent.contentOffset.x / width);
    showPage(reported.current);
  };

  return {
    page,
    showPage,
    width,
    setWidth,
    scroller: { ref, contentOffset: start, onScroll, scrollEventThrottle: 16 },
  };
}
