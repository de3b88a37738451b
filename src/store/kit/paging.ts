import { hasFields } from '@/core/hasFields';

export type PageInfo = {
  pagination: {
    total: number;
    current_page: number;
    total_pages: number;
    per_page?: number;
    /**
     * The URLs of other pages, such as `next`. On the last page, the server sends an empty array.
     */
    links?: Record<string, string> | never[];
  };
};

export const pageInfoOf = ({ meta }: { meta?: PageInfo | null }): PageInfo | undefined =>
  meta && hasFields(meta.pagination) ? meta : undefined;

/**
 * Corrects the page information after several pages were loaded in one request, so that the next
 * request loads the page after them.
 */
export const asSinglePages = (
  info: PageInfo | null | undefined,
  count: number,
  per_page: number,
): PageInfo | null | undefined =>
  info && {
    pagination: {
      ...info.pagination,
      per_page,
      current_page: Math.ceil(count / per_page) || 1,
      total_pages: Math.ceil(info.pagination.total / per_page),
    },
  };

type WithId = { id: unknown };

export const excludeById = <Entry extends WithId>(list: Entry[], others: WithId[]): Entry[] => {
  const ids = new Set(others.map(({ id }) => id));
  return list.filter(({ id }) => !ids.has(id));
};

/** Appends a page. Entries can have moved from an earlier page to the new one: list them once. */
export const appendPage = <Entry extends WithId>(loaded: Entry[], page: Entry[]): Entry[] => [
  ...excludeById(loaded, page),
  ...page,
];
