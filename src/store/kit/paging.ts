import { hasFields } from '@/core/hasFields';

/** The server's information about a page of a list. */
export type PageInfo = {
  pagination: {
    total: number;
    current_page: number;
    total_pages: number;
    per_page?: number;
    /** An empty array on the last page. */
    links?: Record<string, string> | never[];
  };
};

/** The page information of a list. Undefined if the server has left out its content. */
export const pageInfoOf = ({ meta }: { meta?: PageInfo | null }): PageInfo | undefined =>
  meta && hasFields(meta.pagination) ? meta : undefined;

/**
 * The page information after `count` entries were loaded in one request, as if they had been loaded
 * page by page. The request for the next page depends on it.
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

/** The entries whose ids aren't in the other list. */
export const excludeById = <Entry extends WithId>(list: Entry[], others: WithId[]): Entry[] => {
  const ids = new Set(others.map(({ id }) => id));
  return list.filter(({ id }) => !ids.has(id));
};

/** Appends a page. Entries that have moved to it from an earlier page aren't listed twice. */
export const appendPage = <Entry extends WithId>(loaded: Entry[], page: Entry[]): Entry[] => [
  ...excludeById(loaded, page),
  ...page,
];
