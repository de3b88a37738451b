import isEqual from 'fast-deep-equal';
import { useMemo, useState } from 'react';

export type Row<Item> = { key: string; item: Item };

/**
 * The items with their keys. One that says the same as before stays the same object, though a reload
 * brought a new copy; one that came twice, because the pages moved meanwhile, stands once.
 */
export function useSteadyRows<Item extends { id?: unknown }>(items: readonly Item[]) {
  const [steady] = useState(() => rememberRows<Item>());
  return useMemo(() => steady(items), [steady, items]);
}

function rememberRows<Item extends { id?: unknown }>() {
  let known = new Map<string, Row<Item>>();
  return (items: readonly Item[]) => {
    const rows = new Map<string, Row<Item>>();
    items.forEach((item, place) => {
      const key = item.id == null ? `at ${place}` : String(item.id);
      const before = known.get(key);
      if (!rows.has(key))
        rows.set(key, before && isEqual(before.item, item) ? before : { key, item });
    });
    known = rows;
    return [...rows.values()];
  };
}
