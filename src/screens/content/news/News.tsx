/*
 * Presents news as a paged list, a short preview dialog and a full page. The list reads items and
 * paging from the store and draws a row for each. Pressing a row, or the dialog's read-more bar,
 * opens the `announcementFullView` route with the whole item as its parameter. The full page
 * therefore renders what it is handed and requests nothing itself. Dialog and page share the
 * `Pill` tag, and everything draws on one stylesheet.
 */
import { Image, ScrollView, StyleSheet, View } from 'react-native';
import {
  centeredContent,
  DialogCard,
  Html,
  Icon,
  LightBoxModal,
  ListItem,
  PressArea,
  RecordList,
  SceneFrame,
  Text,
  useDismiss,
  useIsLargeText,
  useLoadFailure,
  useLoadOnReturn,
  htmlToText,
} from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import { dateText } from '@/core/dates';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { blogs as blogsModule, type NewsItem } from '@/store/blogs';
import { useActions, useStore } from '@/store/kit';

/**
 * Shared fallback: a new `[]` in the selector would be a different reference at every run while no
 * data is loaded.
 */
const noNews: NewsItem[] = [];
/**
 * Defined outside the component so that its identity does not change between renders. It leaves
 * `hasPlaceForPicture` unset, so rows without a picture start with their text.
 */
const renderNews = (item: NewsItem) => <NewsRow item={item} />;

/** News for the user's role, newest first. */
export function Blogs() {
  const { items, pagination, isLoading } = useStore(({ blogs }) => ({
    items: blogs.blogs.data?.items ?? noNews,
    pagination: blogs.blogs.meta?.pagination,
    isLoading: blogs.loading,
  }));
  const { getBlogs } = useActions(blogsModule);
  useLoadOnReturn(['blogs'], getBlogs);
  // The defaults cover the time before the first response: 0 < 0 is false, so `onNextPage` is
  // undefined. On page 2 of 5 it requests page 3, and on page 5 of 5 it is undefined again.
  const { current_page = 0, total_pages = 0 } = pagination ?? {};
  // `useLoadFailure` is a hook called inside this JSX, so no early return may be placed above it.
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

type RowProps = {
  item: NewsItem;
  /** Reserves space for a missing picture, so that the text aligns with that of the other rows. */
  hasPlaceForPicture?: boolean;
};

export const NewsRow = ({ item, hasPlaceForPicture }: RowProps) => {
  // Accepts a single value, a list or nothing: "A" gives "A", ["A", "B"] gives "A, B", and null
  // gives an empty string. The `!!category` test below then leaves out the line, as React Native
  // does not allow bare strings inside a View.
  const category = [item.category ?? []].flat().join(', ');
  const isLargeText = useIsLargeText();
  // Built once and placed in one of two spots: under the title with large text, otherwise at the
  // right beside the chevron. This leaves the title more width when letters are large.
  const date = (
    <Text tag="h5" style={styles.gray}>
      {dateText(item.updated_at, 'll')}
    </Text>
  );
  // Logs the action before navigating, and passes the item itself rather than an id, so the opened
  // view needs no lookup.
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
            <Image source={{ uri: item.feature_image }} style={styles.thumbnail} />
          ) : (
            hasPlaceForPicture && <View style={styles.thumbnail} />
          )}
          <View style={styles.texts}>
            <Text style={styles.rowTitle}>{item.title}</Text>
            {!!category && (
              <Text tag="h5" style={styles.gray}>
                {category}
              </Text>
            )}
            {isLargeText && date}
          </View>
        </View>
      )}
      renderRightComponent={() => (
        <View style={styles.end}>
          {!isLargeText && date}
          <Icon name="chevron-forward" size={18} color={theme.colors.iron} />
        </View>
      )}
    />
  );
};

type Props = { blog: NewsItem };

/** A short preview of a news item, in a dialog over the current screen. */
export function AnnouncementModal({ blog }: Props) {
  const dismiss = useDismiss();
  // Takes no parameters, so the press event from the close button is not handed to `dismiss`.
  const close = () => dismiss();
  return (
    <DialogCard onLeave={close} style={styles.card}>
      <View style={styles.short}>
        <Pill />
        <Text
          tag="h3"
          role="heading"
          numberOfLines={3}
          ellipsizeMode="tail"
          style={styles.cardTitle}
        >
          {blog.title}
        </Text>
        <Text numberOfLines={3} ellipsizeMode="tail" style={styles.cardText}>
          {htmlToText(blog.content)}
        </Text>
      </View>
      <PressArea
        onPress={() => Router.open('announcementFullView', { blog })}
        style={styles.readMore}
      >
        <Text style={styles.readMoreText}>{get('READ_MORE')}</Text>
      </PressArea>
      <PressArea accessibilityLabel={get('CLOSE')} onPress={close} hitSlop={8} style={styles.close}>
        <Icon name="close" size={22} color={theme.colors.white} />
      </PressArea>
    </DialogCard>
  );
}

/** The full text of a news item. */
export function AnnouncementFullView({ blog }: Props) {
  const dismiss = useDismiss();
  const language = useStore(({ user }) => user.language);
  // "sv", "se" and "sv-SE" match, while "sve" does not because of the word boundary. A missing or
  // empty `blog_contents` gives undefined, and the item's own title and content are used.
  const localized = /^s[ve]\b/.test(language) ? blog.blog_contents?.[0] : undefined;
  const { title, content } = localized ?? blog;
  return (
    <LightBoxModal onEscape={() => dismiss()}>
      <SceneFrame title="BLOG" hideUrgentInfoBox>
        <ScrollView contentContainerStyle={styles.page}>
          <Text tag="h1" role="heading" style={styles.title}>
            {title}
          </Text>
          <Text tag="h5" style={styles.gray}>
            {dateText(blog.created_at, 'LL')}
          </Text>
          <Pill />
          <View style={styles.content}>
            <Html html={content} tag="h4" style={styles.text} />
          </View>
        </ScrollView>
      </SceneFrame>
    </LightBoxModal>
  );
}

/**
 * As a const it is set after the components above are defined, which works because they use it
 * only when they render.
 */
const Pill = () => (
  <Text tag="h5" style={styles.pill}>
    {get('ANNOUNCEMENT')}
  </Text>
);

const { colors, fonts, borderColors } = theme;

/**
 * `flex: 1` on `texts` gives the words the width left beside the thumbnail. `overflow: 'hidden'`
 * on `pill` clips the background to the rounded corners. The close button sits 14 units outside
 * the corner, so 20 of its 34 units overlap the card.
 */
const styles = StyleSheet.create({
  row: {
    minHeight: 64,
    paddingHorizontal: 16,
    borderBottomWidth: 1,
    borderColor: borderColors.light,
  },
  words: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  thumbnail: {
    width: moderateScale(50),
    height: moderateScale(30),
    borderRadius: 6,
    backgroundColor: colors.grey,
  },
  texts: { flex: 1, gap: 2 },
  rowTitle: { color: colors.dusky, fontFamily: fonts.medium },
  gray: { color: colors.darkGray },
  end: { flexDirection: 'row', alignItems: 'center', gap: 6 },
  card: { padding: 0, gap: 0 },
  short: { alignItems: 'center', padding: 20, gap: 12 },
  cardTitle: { textAlign: 'center', color: colors.dusky, fontFamily: fonts.bold },
  cardText: { textAlign: 'center', color: colors.darkGray },
  readMore: {
    alignItems: 'center',
    justifyContent: 'center',
    minHeight: 50,
    borderBottomLeftRadius: 14,
    borderBottomRightRadius: 14,
    backgroundColor: colors.primary,
  },
  readMoreText: { color: colors.white, fontFamily: fonts.bold },
  close: {
    position: 'absolute',
    top: -14,
    right: -14,
    alignItems: 'center',
    justifyContent: 'center',
    width: 34,
    height: 34,
    borderRadius: 17,
    borderWidth: 2,
    borderColor: colors.white,
    backgroundColor: colors.dusky,
  },
  page: { ...centeredContent, alignItems: 'center', padding: 20, paddingBottom: 40, gap: 10 },
  title: { textAlign: 'center', color: colors.dusky, fontFamily: fonts.bold },
  pill: {
    paddingHorizontal: 14,
    paddingVertical: 4,
    borderRadius: 14,
    overflow: 'hidden',
    color: colors.primary,
    backgroundColor: colors.lightPrimary,
    fontFamily: fonts.medium,
  },
  content: { alignSelf: 'stretch', marginTop: 10 },
  text: { color: colors.dusky },
});
