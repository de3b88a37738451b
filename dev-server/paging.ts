import type { Query } from './requestSchema.ts';

const DEFAULT_SIZE = 15;

export function paginate<T>(list: T[], { plain }: Query) {
  const size = plain.all ? Math.max(list.length, 1) : Number(plain.per_page ?? DEFAULT_SIZE);
  const current = Number(plain.page ?? 1);
  const items = list.slice((current - 1) * size, current * size);
  const total_pages = Math.max(1, Math.ceil(list.length / size));
  const pagination = {
    total: list.length,
    count: items.length,
    per_page: size,
    current_page: current,
    total_pages,
    // On the last page, `links` is an empty list instead of an object, as on the real server.
    links: current < total_pages ? { next: `?page=${current + 1}` } : [],
  };
  return { items, meta: { pagination } };
}

/** Sorts by the fields in the query. A minus means descending. */
export function sortByQuery<T extends Record<string, any>>(list: T[], { sort }: Query): T[] {
  return sort.reduceRight((rest, name) => {
    const [field, way] = name.startsWith('-') ? [name.slice(1), -1] : [name, 1];
    return rest.toSorted((a, b) => (a[field] < b[field] ? -way : a[field] > b[field] ? way : 0));
  }, list);
}
