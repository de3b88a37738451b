import { useRef } from 'react';
import {
  RefreshControl,
  ScrollView,
  StyleSheet,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
} from 'react-native';
import { theme } from '@/core/theme';
import { NewsRow } from '@/screens/content/news/News';
import { blogs as blogsModule, type NewsItem } from '@/store/blogs';
import { useActions, useStore } from '@/store/kit/useStore';

/** How near the end the next page is asked for, as a part of what is there. */
const NEAR = 0.1;

const none: NewsItem[] = [];

/** What the agency has written, the latest first; it scrolls by itself. */
export function NewsList() {
  const { news, pagination, isLoading } = useStore(({ blogs }) => ({
    news: blogs.blogs.data?.items ?? none,
    pagination: blogs.blogs.meta?.pagination,
    isLoading: blogs.loading,
  }));
  const { getBlogs } = useActions(blogsModule);
  const hasAsked = useRef(false);

  const followEnd = ({ nativeEvent }: NativeSyntheticEvent<NativeScrollEvent>) => {
    const { contentOffset, contentSize, layoutMeasurement } = nativeEvent;
    const left = contentSize.height - layoutMeasurement.height - contentOffset.y;
    if (left > contentSize.height * NEAR) hasAsked.current = false;
    else if (!hasAsked.current && !isLoading && pagination) {
      const { current_page, total_pages } = pagination;
      if (current_page >= total_pages) return;
      hasAsked.current = true;
      getBlogs({ page: current_page + 1 });
    }
  };

  return (
    <ScrollView
      nestedScrollEnabled
      style={styles.list}
      scrollEventThrottle={100}
      onScroll={followEnd}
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
