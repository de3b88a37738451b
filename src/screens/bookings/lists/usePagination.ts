import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import type { Booking } from '@/store/bookings/records';
import type { PageInfo } from '@/store/kit';

/**
 * Returns the old rows that are missing in a reloaded list, because they belong to later pages.
 * They follow the last row that is in both lists.
 */
function remainingRows(oldRows: Booking[], newRows: Booking[]): Booking[] {
  const oldIndexes = new Map(oldRows.map(({ id }, index) => [id, index]));
  const lastShared = newRows.findLast(({ id }) => oldIndexes.has(id));
  return lastShared ? oldRows.slice(oldIndexes.get(lastShared.id)! + 1) : [];
}

/**
 * Loads a list page by page. If its first page is reloaded, the later pages stay visible and are
 * reloaded one by one.
 */
export function usePagination(
  bookings: Booking[],
  meta: PageInfo | null | undefined,
  /** Must be memoized: otherwise, each render returns a new `refresh` function. */
  load: (page?: number) => void,
) {
  const [lastSeenPage, setLastSeenPage] = useState(1);
  const { current_page = 1, links } = meta?.pagination ?? {};
  // On the last page, `links` is an empty list instead of an object with the next page.
  const isEnd = !meta?.pagination || (Array.isArray(links) && links.length === 0);
  const isFullyLoaded = isEnd || current_page >= lastSeenPage;

  const [shown, setShown] = useState({ bookings, rows: bookings });
  if (shown.bookings !== bookings)
    setShown({
      bookings,
      rows: isFullyLoaded ? bookings : [...bookings, ...remainingRows(shown.rows, bookings)],
    });

  const loadMissingPage = useEffectEvent(() => {
    if (!isFullyLoaded) load(current_page + 1);
  });
  useEffect(() => loadMissingPage(), [meta]);

  return {
    rows: shown.rows,
    /** Only reloads the first page: the user is at the top of the list when they pull it down. */
    refresh: useCallback(() => {
      setLastSeenPage(1);
      load();
    }, [load]),
    loadNext: isEnd
      ? undefined
      : () => {
          setLastSeenPage(current_page + 1);
          load(current_page + 1);
        },
  };
}
