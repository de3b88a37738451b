import { StyleSheet, View } from 'react-native';
import { Html, PressArea, Text } from '@/components';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { useStore } from '@/store/kit';
import type { Id, TicketComment } from '@/store/user/records';

/** Staff have no profile pictures: their messages show this letter. */
const STAFF_INITIAL = 'V';

type Props = { message: TicketComment; onOpen: (attachment: Id) => void };

export function Message({ message, onOpen }: Props) {
  const { body, updated_at, author, attachments } = message;
  const email = useStore((state) => state.user.userDetails?.email);
  const isOwn = !!email && author?.email === email;
  const badge = (
    <View style={[styles.badge, isOwn && styles.own]}>
      <Text style={styles.initial}>{isOwn ? author?.name?.slice(0, 1) : STAFF_INITIAL}</Text>
    </View>
  );
  return (
    <View style={[styles.message, isOwn && styles.atRight]}>
      {!isOwn && badge}
      <View style={styles.words}>
        <View style={[styles.bubble, isOwn && styles.own]}>
          <Html html={body} maxImageWidth={150} style={isOwn ? styles.ownText : styles.text} />
          {!isOwn && (
            <Text tag="h5" style={styles.time}>
              {updated_at}
            </Text>
          )}
        </View>
        {isOwn && (
          <Text tag="h5" style={[styles.time, styles.timeAtRight]}>
            {updated_at}
          </Text>
        )}
        {isOwn && !!attachments?.length && (
          <View style={styles.files}>
            {attachments.map((file) => (
              <PressArea
                key={file.id}
                role="link"
                onPress={() => onOpen(file.id)}
                style={styles.file}
              >
                <Text style={styles.path}>{file.path}</Text>
              </PressArea>
            ))}
          </View>
        )}
      </View>
      {isOwn && badge}
    </View>
  );
}

const { colors, fonts, textColor } = theme;
const BADGE_SIZE = moderateScale(30);

const styles = StyleSheet.create({
  message: { flexDirection: 'row', alignItems: 'flex-start', gap: 8, maxWidth: '80%' },
  atRight: { alignSelf: 'flex-end', maxWidth: '90%' },
  badge: {
    width: BADGE_SIZE,
    height: BADGE_SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: BADGE_SIZE / 2,
    backgroundColor: colors.light,
  },
  own: { backgroundColor: colors.lightPrimary },
  initial: { color: colors.primary, fontFamily: fonts.bold },
  words: { flexShrink: 1, gap: 4 },
  bubble: {
    paddingVertical: 10,
    paddingHorizontal: 14,
    borderRadius: 16,
    backgroundColor: colors.light,
  },
  text: { color: colors.dusky },
  ownText: { color: colors.dusky, fontFamily: fonts.bold },
  time: { color: textColor.dark },
  timeAtRight: { textAlign: 'right' },
  files: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'flex-end', columnGap: 12 },
  file: { minHeight: 44, justifyContent: 'center' },
  path: { color: colors.primary, textDecorationLine: 'underline' },
});
