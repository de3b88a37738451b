/*
 * Shows one news item as a scrollable page in a light box, using only the item it is handed and
 * the user's language from the store. Title and content come from the same source, either the
 * localized entry or the item itself. Closing the light box calls `dismiss`.
 */
import { ScrollView, StyleSheet, View } from 'react-native';
import { centeredContent, Html, LightBoxModal, SceneFrame, Text, useDismiss } from '@/components';
import { dateText } from '@/core/dates';
import { theme } from '@/core/theme';
import type { NewsItem } from '@/store/blogs';
import { useStore } from '@/store/kit';
import { AnnouncementLabel } from './AnnouncementLabel';

export function AnnouncementFullView({ blog }: { blog: NewsItem }) {
  const dismiss = useDismiss();
  const language = useStore(({ user }) => user.language);
  // Matches "sv", "se" and "sv-SE" but not "sve", since a word boundary must follow. Without a
  // first entry the result is undefined and the item's own text is used.
  const localized = /^s[ve]\b/.test(language) ? blog.blog_contents?.[0] : undefined;
  const { title, content } = localized ?? blog;
  return (
    <LightBoxModal onEscape={() => dismiss()}>
      <SceneFrame title="BLOG" hideUrgentInfoBox>
        <ScrollView contentContainerStyle={styles.page}>
          <Text tag="h1" role="heading" style={styles.title}>
            {title}
          </Text>
          <Text tag="h5" style={styles.date}>
            {dateText(blog.created_at, 'LL')}
          </Text>
          <AnnouncementLabel />
          <View style={styles.content}>
            <Html html={content} tag="h4" style={styles.text} />
          </View>
        </ScrollView>
      </SceneFrame>
    </LightBoxModal>
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  page: { ...centeredContent, alignItems: 'center', padding: 20, paddingBottom: 40, gap: 10 },
  title: { textAlign: 'center', color: colors.dusky, fontFamily: fonts.bold },
  content: { alignSelf: 'stretch', marginTop: 10 },
  text: { color: colors.dusky },
  date: { color: colors.darkGray },
});
