import type { Paging } from '../notifications/records';

/** A piece of news that the agency publishes. */
export type NewsItem = {
  id: number;
  title: string;
  /** What the banner says of a critical one. */
  critical_message?: string | null;
  [field: string]: any;
};

/** The back-end's answer with the items of all pages loaded so far; before the first, an empty list. */
export type NewsList = {
  items?: NewsItem[];
  data?: { items: NewsItem[] };
  meta?: Paging | null;
};

export type NewsOptions = { page?: number; onLoadFinished?: () => void };
