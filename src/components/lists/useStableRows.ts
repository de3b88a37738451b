import isEqual from 'fast-deep-equal';
import { useMemo, useState } from 'react';

export type Row<Item> = { key: string; item: Item };

/**
 * Adds a key to each item. If a reloaded record hasn't changed, returns the previous object, so
 * that its row doesn't re-render. Removes duplicates, which occur when a new record shifts the
 * pages between two requests.
 */
export function useStableRows<Item extends { id?: unknown }>(items: readonly Item[]) {
  const [getStableRows] = useState(() => createRowCache<Item>());
  return useMemo(() => getStableRows(items), [getStableRows, items]);
}

function createRowCache<Item extends { id?: unknown }>() {
  let previousRows = new Map<string, Row<Item>>();
  return (items: readonly Item[]) => {
    const rows = new Map<string, Row<Item>>();
    items.forEach((item, index) => {
      if (!item) return;
      const key = item.id == null ? `at ${index}` : String(item.id);
      if (rows.has(key)) return;
      const previous = previousRows.get(key);
      rows.set(key, previous && isEqual(previous.item, item) ? previous : { key, item });
    });
    previousRows = rows;
    return [...rows.values()];
  };
}
