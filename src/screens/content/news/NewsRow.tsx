/*
 * Draws one news item as a pressable row with an optional picture, title, category and date.
 * Pressing it logs the action and opens the full view with the item itself. The text size setting
 * decides where the date goes.
 */
import { Image, StyleSheet, View } from 'react-native';
import { Icon, ListItem, Text, useIsLargeText } from '@/components';
import { CrashReporter } from '@/core/crashReporter';
import { dateText } from '@/core/dates';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import type { NewsItem } from '@/store/blogs';

type Props = {
  item: NewsItem;
  /** Leaves space for a missing picture, so that the titles of all rows are aligned. */
  hasPlaceForPicture?: boolean;
};

export const NewsRow = ({ item, hasPlaceForPicture }: Props) => {
  // Wrapping and flattening handles one value or a list alike: "A" stays "A", and ["A", "B"]
  // becomes "A, B". A missing category gives an empty string, which hides its line.
  const category = [item.category ?? []].flat().join(', ');
  const isLargeText = useIsLargeText();
  // Shown exactly once: below the title with large text, otherwise beside the chevron.
  const date = (
    <Text tag="h5" style={styles.gray}>
      {dateText(item.updated_at, 'll')}
    </Text>
  );
  // The whole item travels as the route parameter, so no id has to be resolved afterwards.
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
            <Text style={styles.title}>{item.title}</Text>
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

const { colors, fonts, borderColors } = theme;

/**
 * Picture and placeholder share `thumbnail`, so both take up the same scaled 50 by 30 space and
 * titles line up.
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
  title: { color: colors.dusky, fontFamily: fonts.medium },
  gray: { color: colors.darkGray },
  end: { flexDirection: 'row', alignItems: 'center', gap: 6 },
});
