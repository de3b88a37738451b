import { AppStore } from '@/core/appStore';
import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { authorised } from '../kit/authorised';
import { locale } from '../kit/locale';
import { parsed } from '../kit/parsed';
import type { NewsItem, NewsList, NewsOptions } from './records';

/** News are written for customers or for interpreters. */
const forRole = () =>
  `filter[tags]=${AppStore.getState().user.isCustomer ? 'customer' : 'translator'}`;

const held = () => AppStore.getState().blogs.blogs.data?.items ?? [];

export const BlogService = {
  /** The first page, or with `page` what is held followed by that page. */
  blogs: parsed(async ({ page = 0 }: NewsOptions = {}): Promise<NewsList> => {
    const options = `sort=-updated_at&per_page=10&page=${page > 0 ? page : 1}&filter[status]=2`;
    const { data: answer } = await authorised.get(
      `${ApiEndpoints.blogs}?${forRole()}&filter[locale]=${locale()}&${options}&include=author`,
    );
    const before = page > 0 ? held() : [];
    const items = [...before, ...(answer.data?.items ?? [])];
    return { ...answer, data: { ...answer.data, items } };
  }),

  /** The critical items, of which the first is the one to show. */
  urgentInfo: parsed(async (): Promise<NewsItem[]> => {
    const options = 'sort=updated_at&include=author&filter[is_critical]=true';
    const { data } = await authorised.get(`${ApiEndpoints.blogs}?${options}&${forRole()}`);
    return data.data.items;
  }),

  blog: parsed(async (id: number | string): Promise<NewsItem | undefined> => {
    const path = `${ApiEndpoints.blogs}/${pathSegment(id)}`;
    const { data } = await authorised.get(`${path}?${forRole()}&filter[status]=2&include=author`);
    return data.data.item;
  }),
};
