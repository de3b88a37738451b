/*
 * Shows one review in a dialog card: the booking number and rating on top, then facts about the
 * booking and the comment in full. Language and person are cut to a limit of 35, but the comment
 * is not. The button and the card's own way of leaving share one handler.
 */
import { StyleSheet, View } from 'react-native';
import { DialogCard, Fact, Icon, QuietButton, Text, useDismiss } from '@/components';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { RatingMark } from '@/screens/bookings/card';
import { dueMoment, shorten } from '@/screens/bookings/card/cardTexts';
import type { Booking, Review } from '@/store/bookings/records';
import { shownLanguage } from '@/store/languages/service';

/**
 * `isCustomer` decides whether the person in `review_from` is named; null and undefined hide the
 * name just as false does.
 */
type Props = { booking: Booking; feedback: Review; isCustomer?: boolean | null };

export function FeedbackView({ booking, feedback, isCustomer }: Props) {
  const dismiss = useDismiss();
  // Calls `dismiss` without arguments, so the press event isn't passed on to it.
  const close = () => dismiss();
  // `review_from` may be missing, in which case only the id in brackets is left. A null or empty
  // comment leaves out the whole quote box, icon included.
  const { rating, comment, review_from, review_from_id } = feedback;
  // The empty fallback lets `charAt` and `slice` run without a type. `convey` becomes `Convey`,
  // and an empty text stays empty.
  const type = booking.type ?? '';
  return (
    <DialogCard onLeave={close}>
      <View style={styles.top}>
        <Text
          tag="h3"
          role="heading"
          aria-label={splitTextFoVoiceOver(booking.id)}
          style={styles.number}
        >
          {booking.id}
        </Text>
        <RatingMark rating={rating} />
      </View>
      <Fact label={get('LANGUAGE')}>{shorten(shownLanguage(booking.language_name), 35)}</Fact>
      <Fact label={get('DUE')}>{dueMoment(booking)?.format('DD MMM YYYY HH:mm')}</Fact>
      {isCustomer && (
        <Fact label={get('TO')} color={BLUE}>
          {shorten(`${review_from?.name ?? ''} (${review_from_id})`, 35)}
        </Fact>
      )}
      <Fact label={get('TYPE')}>{type.charAt(0).toUpperCase() + type.slice(1)}</Fact>
      {!!comment && (
        <View style={styles.quote}>
          <Icon name="chatbox-ellipses-outline" size={22} color={theme.colors.gray} />
          <Text style={styles.comment}>{comment}</Text>
        </View>
      )}
      <View style={styles.bottom}>
        <QuietButton size="default" title={get('CLOSE')} onPress={close} />
      </View>
    </DialogCard>
  );
}

/**
 * Read only while rendering, when the module has finished loading, so it can stand below the
 * component that uses it.
 */
const BLUE = '#3a74ba';
const { colors, fonts } = theme;

const styles = StyleSheet.create({
  top: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  number: { color: colors.primary, fontFamily: fonts.bold },
  quote: {
    flexDirection: 'row',
    gap: 10,
    marginTop: 8,
    padding: 14,
    borderRadius: 10,
    backgroundColor: colors.lightGrey,
  },
  comment: { flex: 1, color: colors.dusky },
  bottom: { alignItems: 'flex-end' },
});
