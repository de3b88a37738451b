import { useLayoutEffect, useRef, useState } from 'react';
import type { NativeScrollEvent, NativeSyntheticEvent, ScrollViewInstance } from 'react-native';

/** Controls the page of a horizontal ScrollView. Pass `scroller` to it as props. */
export function usePager(firstPage: number, firstWidth: number) {
  const [page, setPage] = useState(firstPage);
  const [{ width, start }, setLayout] = useState({
    width: firstWidth,
    start: { x: firstPage * firstWidth, y: 0 },
  });
  const ref = useRef<ScrollViewInstance>(null);
  /**
   * The page in the last scroll event. Reset when the width changes, so that the effect below
   * scrolls to the current page again.
   */
  const reportedPage = useRef<number>(undefined);

  // React Native Web ignores `contentOffset`. Scroll in a layout effect, so that the first page
  // doesn't flash up.
  useLayoutEffect(() => {
    if (reportedPage.current !== page) ref.current?.scrollTo({ x: page * width, animated: false });
  }, [page, width]);

  const setWidth = (next: number) => {
    // Hidden views report a width of 0: keep the last width.
    if (!next || next === width) return;
    reportedPage.current = undefined;
    setLayout({ width: next, start: { x: page * next, y: 0 } });
  };
  const onScroll = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    reportedPage.current = Math.round(nativeEvent.contentOffset.x / width);
    setPage(reportedPage.current);
  };

  return {
    page,
    setPage,
    width,
    setWidth,
    scroller: { ref, contentOffset: start, onScroll, scrollEventThrottle: 16 },
  };
}
