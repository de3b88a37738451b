import { useCallback, useEffect, useEffectEvent, useState } from 'react';
import type { Booking, PageInfo } from '@/store/bookings/records';

/** What stood behind the last of these that was there before. */
function behind(before: Booking[], now: Booking[]): Booking[] {
  const places = new Map(before.map(({ id }, place) => [id, place]));
  const last = now.findLast(({ id }) => places.has(id));
  return last ? before.slice(places.get(last.id)! + 1) : [];
}

/**
 * The pages of a list, as far as somebody has read. A reload that events bring along starts with the
 * first one again: the others stay in sight until they have come anew as well.
 * Keep `load` the same from draw to draw.
 */
export function usePages(
  bookings: Booking[],
  meta: PageInfo | null | undefined,
  load: (page?: number) => void,
) {
  const [reached, reach] = useState(1);
  const { current_page: current = 1, links } = meta?.pagination ?? {};
  const isEnd = !meta?.pagination || (Array.isArray(links) && links.length === 0);
  const isWhole = isEnd || current >= reached;

  const [shown, show] = useState({ bookings, rows: bookings, asked: bookings });
  if (shown.bookings !== bookings)
    show({
      ...shown,
      bookings,
      rows: isWhole ? bookings : [...bookings, ...behind(shown.rows, bookings)],
    });

  const goOn = useEffectEvent(() => {
    if (!isWhole) load(current + 1);
  });
  useEffect(() => goOn(), [meta]);

  return {
    rows: shown.rows,
    /** Something has come since the list was asked for. */
    isFresh: shown.asked !== bookings,
    /** From the first page, which is enough for who stands there. */
    refresh: useCallback(() => {
      reach(1);
      show((now) => ({ ...now, asked: now.bookings }));
      load();
    }, [load]),
    next() {
      if (isEnd) return;
      reach(current + 1);
      load(current + 1);
    },
  };
}
