/*
 * Lists news from the store, with refresh, paging and an error or empty state. Rows come from
 * `NewsRow`, and coming back to the screen loads the list again.
 */
import { RecordList, SceneFrame, useLoadFailure, useLoadOnReturn } from '@/components';
import { get } from '@/i18n';
import { blogs as blogsModule, type NewsItem } from '@/store/blogs';
import { useActions, useStore } from '@/store/kit';
import { NewsRow } from './NewsRow';

/**
 * One shared array keeps the reference stable while no data is loaded.
 */
const noNews: NewsItem[] = [];
const renderNews = (item: NewsItem) => <NewsRow item={item} />;

export function Blogs() {
  const { items, pagination, isLoading } = useStore(({ blogs }) => ({
    items: blogs.blogs.data?.items ?? noNews,
    pagination: blogs.blogs.meta?.pagination,
    isLoading: blogs.loading,
  }));
  const { getBlogs } = useActions(blogsModule);
  useLoadOnReturn(() => void getBlogs({ again: true }));
  // Without pagination 0 < 0 is false, so no next page is offered; page 2 of 5 requests page 3.
  const { current_page = 0, total_pages = 0 } = pagination ?? {};
  return (
    <SceneFrame>
      <RecordList
        items={items}
        renderItem={renderNews}
        isLoading={isLoading}
        onRefresh={getBlogs}
        onNextPage={
          current_page < total_pages ? () => void getBlogs({ page: current_page + 1 }) : undefined
        }
        error={useLoadFailure('BLOG_GET_BLOGS')}
        emptyText={get('NO_AVAILABLE_BLOGS')}
        emptyIcon="newspaper-outline"
      />
    </SceneFrame>
  );
}
