import { StyleSheet, View } from 'react-native';
import { Icon, PressArea, Text } from '@/components';
import { PointerPressable } from '@/components/basics/PointerPressable';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking, Review } from '@/store/bookings/records';
import { shownLanguage } from '@/store/languages/service';
import { cardStyles, EmojiView, Fact } from './parts';
import { shorten, translationTexts, typeText, useCardDependencies, dueText } from './cardTexts';

type Props = { booking: Booking; item: Review };

export function FeedbackTile({ booking, item }: Props) {
  const { isCustomer } = useCardDependencies();
  const texts = translationTexts(booking);
  const language = texts ? `${texts.from} - ${texts.to}` : shownLanguage(booking.language_name);
  const reviewer = isCustomer && item.review_from;

  const open = () => {
    logAction('Open Feedback', booking);
    Router.open('feedbackView', { booking, feedback: item, isCustomer });
  };

  return (
    <PointerPressable onPress={open} style={cardStyles.card}>
      <View style={[cardStyles.header, styles.header]}>
        <Text style={cardStyles.number}>{booking.id}</Text>
        <Text tag="h3" style={cardStyles.when}>
          {dueText(booking)}
        </Text>
      </View>
      <View style={[cardStyles.facts, styles.body]}>
        <View style={styles.texts}>
          <Fact isMain label={get('LANGUAGE')} value={shorten(language, 35)} />
          {reviewer && (
            <Text style={styles.reviewer}>
              {shorten(`${reviewer.name ?? ''} (${item.review_from_id})`, 35)}
            </Text>
          )}
        </View>
        <RatingMark rating={item.rating} />
      </View>
      <View style={cardStyles.footer}>
        <EmojiView bookingType={booking.type} />
        <Text style={cardStyles.type}>{typeText(booking)}</Text>
        <PressArea onPress={open} style={styles.view}>
          <Text style={styles.viewText}>View Feedback</Text>
        </PressArea>
      </View>
    </PointerPressable>
  );
}

export const RatingMark = ({ rating }: { rating?: number | null }) => (
  <View style={styles.rating}>
    <Icon name="star" size={24} color={starColor(rating)} />
    <Text style={styles.score}>{`${rating ?? 0}/5`}</Text>
  </View>
);

const starColor = (rating?: number | null) => {
  if (rating === undefined) return undefined;
  const { yellow, gray, danger } = theme.colors;
  return Number(rating) >= 4 ? yellow : Number(rating) > 2 ? gray : danger;
};

const styles = StyleSheet.create({
  header: { flexWrap: 'wrap', justifyContent: 'space-between' },
  body: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 4 },
  reviewer: { color: '#3a74ba' },
  rating: {
    alignItems: 'center',
    minWidth: moderateScale(56),
    padding: 8,
    borderRadius: 10,
    backgroundColor: theme.colors.white,
  },
  score: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  view: { justifyContent: 'center', minHeight: 36, paddingHorizontal: 4 },
  viewText: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
});
