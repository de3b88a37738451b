/*
 * Previews a news item in a dialog, with title and text cut to three lines each. The content is
 * HTML, so it is turned into plain text before being shortened. The read-more bar opens the full
 * view with the same item and does not itself dismiss the dialog; leaving the card and the close
 * button share one handler.
 */
import { StyleSheet, View } from 'react-native';
import { DialogCard, htmlToText, Icon, PressArea, Text, useDismiss } from '@/components';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { NewsItem } from '@/store/blogs';
import { AnnouncementLabel } from './AnnouncementLabel';

export function AnnouncementModal({ blog }: { blog: NewsItem }) {
  const dismiss = useDismiss();
  // The wrapper drops the press event, which would otherwise reach `dismiss` as an argument.
  const close = () => dismiss();
  return (
    <DialogCard onLeave={close} style={styles.card}>
      <View style={styles.content}>
        <AnnouncementLabel />
        <Text tag="h3" role="heading" numberOfLines={3} ellipsizeMode="tail" style={styles.title}>
          {blog.title}
        </Text>
        <Text numberOfLines={3} ellipsizeMode="tail" style={styles.text}>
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

const { colors, fonts } = theme;

/**
 * Zero card padding lets the read-more bar span the full width, while `content` brings its own
 * padding. The close button's radius of 17 is half its size of 34, which makes it a circle.
 */
const styles = StyleSheet.create({
  card: { padding: 0, gap: 0 },
  content: { alignItems: 'center', padding: 20, gap: 12 },
  title: { textAlign: 'center', color: colors.dusky, fontFamily: fonts.bold },
  text: { textAlign: 'center', color: colors.darkGray },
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
});
