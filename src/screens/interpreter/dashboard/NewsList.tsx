import { useRef } from 'react';
import {
  Image,
  RefreshControl,
  ScrollView,
  StyleSheet,
  View,
  type NativeScrollEvent,
  type NativeSyntheticEvent,
} from 'react-native';
import { ListItem, Text } from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import { dateText } from '@/core/dates';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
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
        <NewsRow key={item.id} item={item} />
      ))}
    </ScrollView>
  );
}

const NewsRow = ({ item }: { item: NewsItem }) => {
  const open = () => {
    CrashReporter.logScreenWithAction('Open Blog');
    Router.open('announcementFullView', { blog: item });
  };
  return (
    <ListItem
      onPress={open}
      listItemContainerStyle={styles.row}
      renderTitleComponent={() => (
        <View style={styles.words}>
          {item.feature_image ? (
            <Image source={{ uri: item.feature_image }} style={styles.picture} />
          ) : (
            <View style={styles.picture} />
          )}
          <Text style={styles.title}>{item.title}</Text>
        </View>
      )}
      renderRightComponent={() => (
        <Text tag="h5" style={styles.date}>
          {dateText(item.updated_at, 'll')}
        </Text>
      )}
    />
  );
};

const styles = StyleSheet.create({
  list: { maxHeight: 400, marginHorizontal: 12 },
  row: { minHeight: 64, borderBottomWidth: 1, borderColor: theme.colors.grey },
  words: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  picture: { width: 48, height: 48, borderRadius: 8, backgroundColor: theme.colors.grey },
  title: { flex: 1, color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  date: { color: theme.textColor.dark },
});
