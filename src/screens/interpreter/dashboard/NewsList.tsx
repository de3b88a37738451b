/*
 * Shows the stored news in a scrolling box inside the dashboard and asks for further pages as the
 * user nears the end. Items, page numbers and the loading flag come from the store, and both
 * scrolling and pulling down dispatch `getBlogs`.
 */
import { useRef } from 'react';
import {
  RefreshControl,
  ScrollView,
  StyleSheet,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
} from 'react-native';
import { theme } from '@/core/theme';
import { NewsRow } from '@/screens/content/news/NewsRow';
import { blogs as blogsModule, type NewsItem } from '@/store/blogs';
import { useActions, useStore } from '@/store/kit/useStore';

/** The next page is loaded when less than this fraction of the list is left below the screen. */
const NEXT_PAGE_THRESHOLD = 0.1;

/**
 * One shared array, so that the fallback keeps its identity from one render to the next while
 * there is no news.
 */
const noNews: NewsItem[] = [];

export function NewsList() {
  const { news, pagination, isLoading } = useStore(({ blogs }) => ({
    news: blogs.blogs.data?.items ?? noNews,
    pagination: blogs.blogs.meta?.pagination,
    isLoading: blogs.loading,
  }));
  const { getBlogs } = useActions(blogsModule);
  // A ref rather than state: it must change at once between two scroll events, and nothing on
  // screen depends on it.
  const hasRequestedNext = useRef(false);

  const loadNextPage = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { contentOffset, contentSize, layoutMeasurement } = nativeEvent;
    const left = contentSize.height - layoutMeasurement.height - contentOffset.y;
    // With content 2000 high and 400 visible, the limit is 200: offset 1399 leaves 201 and resets
    // the flag, offset 1400 leaves 200 and requests a page. The flag stops further scroll events
    // near the end from requesting the same page again.
    if (left > contentSize.height * NEXT_PAGE_THRESHOLD) hasRequestedNext.current = false;
    else if (!hasRequestedNext.current && !isLoading && pagination) {
      const { current_page, total_pages } = pagination;
      // On the last page this returns before the flag is set, so no page beyond `total_pages` is
      // requested.
      if (current_page >= total_pages) return;
      hasRequestedNext.current = true;
      getBlogs({ page: current_page + 1 });
    }
  };

  return (
    <ScrollView
      nestedScrollEnabled
      style={styles.list}
      scrollEventThrottle={100}
      onScroll={loadNextPage}
      refreshControl={
        <RefreshControl
          refreshing={isLoading}
          onRefresh={() => void getBlogs()}
          colors={[theme.colors.primary]}
          tintColor={theme.colors.primary}
        />
      }
    >
      {news.map((item) => (
        <NewsRow hasPlaceForPicture key={item.id} item={item} />
      ))}
    </ScrollView>
  );
}

const styles = StyleSheet.create({ list: { maxHeight: 400, marginHorizontal: 12 } });
