/*
 * Builds two congratulation cards on one frame, `RatingCard`, which adds the score, the stars and
 * the button below whatever content it is given. The first card fills that content from a booking
 * and from the side that gave the rating; the second uses fixed texts. `Line` drops empty values,
 * so the first card can pass on optional data without checking it.
 */
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { DialogCard, Icon, Stars, StrongButton, Text, useDismiss } from '@/components';
import { bookingCustomer, bookingInterpreter } from '@/core/bookingPeople';
import { moderateScale } from '@/core/scaling';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import type { Booking } from '@/store/bookings/records';

/**
 * `ratedFrom` is the side that gave the rating, so the card addresses the other one.
 */
type Props = {
  rating: number;
  comment?: string | null;
  booking: Booking;
  ratedFrom: 'customer' | 'translator';
};

/** Congratulates the user on a good rating, with the name of the person who gave it. */
export function FeedbackNotificationModal({ rating, comment, booking, ratedFrom }: Props) {
  // At most one of the two people is set, which is why `customer ?? interpreter` below finds the
  // right name. For `translator` the customer is null, so the company is undefined and its line
  // disappears; for `customer` both name and company can appear.
  const customer = ratedFrom === 'customer' ? bookingCustomer(booking) : null;
  const interpreter = ratedFrom === 'translator' ? bookingInterpreter(booking) : null;
  const company = customer?.customer_data?.department?.company?.name;
  return (
    <RatingCard rating={rating} closeTitle="CLOSE">
      <Icon name="thumbs-up" size={100} color={theme.colors.white} />
      <Text tag="h2" role="heading" style={styles.title}>{`${get('CONGRATULATIONS')}!`}</Text>
      <Line>
        {`${get(
          ratedFrom === 'translator'
            ? 'RECEIVED_POSITIVE_FEEDBACK_FROM_INTERPRETER'
            : 'RECEIVED_POSITIVE_FEEDBACK',
        )}:`}
      </Line>
      <Line isStrong>{comment}</Line>
      <Line>{(customer ?? interpreter)?.name}</Line>
      <Line>{company}</Line>
      <Line spoken={splitTextFoVoiceOver(booking.id)}>{booking.id}</Line>
    </RatingCard>
  );
}

/**
 * Congratulates on a good rating with fixed sample texts. The scene is registered, but the app
 * never opens it.
 */
export const PositiveFeedbackModal = () => (
  <RatingCard rating={4} starColor={theme.colors.gold} closeTitle="OK">
    <Icon name="thumbs-up" size={moderateScale(120)} color={theme.colors.white} />
    <Text tag="h1" role="heading" style={styles.title}>
      {' Grattis '}
    </Text>
    <Line>{' Great you are awesomee '}</Line>
    <Line isStrong>Anna Lindgren</Line>
  </RatingCard>
);

/**
 * `closeTitle` is a text key that the card translates itself, not a finished text. Without
 * `starColor` the choice of colour is left to `Stars`.
 */
type RatingCardProps = {
  rating: number;
  starColor?: string;
  closeTitle: TextKey;
  children: ReactNode;
};

/**
 * The children sit on the primary colour, so the icons, titles and lines passed in are white. The
 * score is printed beside the stars from the same number: 4 gives `4/5`.
 */
const RatingCard = ({ rating, starColor, closeTitle, children }: RatingCardProps) => {
  const dismiss = useDismiss();
  // Drops the press event, so `dismiss` is called without arguments from both the button and the
  // card.
  const close = () => dismiss();
  return (
    <DialogCard onLeave={close} style={styles.card}>
      <View style={styles.top}>{children}</View>
      <View style={styles.middle}>
        <Text tag="h2" style={styles.score}>{`${rating}/5`}</Text>
        <Stars rating={rating} color={starColor} />
      </View>
      <View style={styles.bottom}>
        <StrongButton title={get(closeTitle)} onPress={close} />
      </View>
    </DialogCard>
  );
};

type LineProps = { children?: string | number | null; isStrong?: boolean; spoken?: string };

/**
 * Null, undefined, an empty text and 0 all render nothing. A missing comment therefore leaves no
 * blank line, and no extra gap of 8 in the top section.
 */
const Line = ({ children, isStrong, spoken }: LineProps) =>
  children ? (
    <Text tag={isStrong ? 'h3' : 'h4'} aria-label={spoken} style={styles.line}>
      {children}
    </Text>
  ) : null;

const { colors, fonts } = theme;

/**
 * The card has no padding or gap of its own, so the coloured sections fill it from edge to edge;
 * each section brings its own padding.
 */
const styles = StyleSheet.create({
  card: { padding: 0, gap: 0, overflow: 'hidden' },
  top: { alignItems: 'center', padding: 20, gap: 8, backgroundColor: colors.primary },
  title: { textAlign: 'center', color: colors.white, fontFamily: fonts.bold },
  line: { textAlign: 'center', color: colors.white, fontFamily: fonts.medium },
  middle: { alignItems: 'center', padding: 16, gap: 4, backgroundColor: colors.light },
  score: { color: colors.dusky, fontFamily: fonts.bold },
  bottom: { padding: 12 },
});
