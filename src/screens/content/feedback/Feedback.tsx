import { StyleSheet, View } from 'react-native';
import {
  CheckBox,
  CheckBoxItem,
  createForm,
  FormButtons,
  FormScene,
  Icon,
  LoadFailure,
  Section,
  Stars,
  Text,
  TextField,
  useDraft,
  useField,
} from '@/components';
import { logAction } from '@/core/logAction';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { useFullBooking } from '@/screens/bookings/useFullBooking';
import { remountPerBooking } from '@/screens/reporting/fields';
import type { Booking } from '@/store/bookings/records';
import { feedbacks } from '@/store/feedbacks';
import { useActions, useStore } from '@/store/kit';
import {
  canBlock,
  commentOf,
  isLow,
  NO_SHOW,
  otherSide,
  reasonsFor,
  reviewOf,
  useMe,
} from './review';

type Props = { booking: Booking; rating?: number };

/** One side of a meeting rates the other. */
export const Feedback = remountPerBooking(function Feedback({
  booking: listed,
  rating: start = 5,
}: Props) {
  // Lists may still name who was to come, and didn't.
  const { booking, failure, askAgain } = useFullBooking(listed);
  const me = useMe();
  const { isSending, taken } = useStore(({ feedbacks }) => ({
    isSending: feedbacks.loading,
    taken: feedbacks.taken?.booking_id === listed.id ? feedbacks.taken : null,
  }));
  const { sendFeedback } = useActions(feedbacks);
  const { form } = useDraft(`feedback ${listed.id}`, () =>
    createForm({
      rating: taken?.rating ?? start,
      chosen: [] as string[],
      comment: '',
      isBlocked: false,
    }),
  );
  const { rating, chosen, comment, isBlocked } = useField(form, (fields) => fields);

  const person = booking && otherSide(booking, me);

  const rate = (stars: number) => {
    if (isLow(stars) !== isLow(rating)) form.set({ chosen: [] });
    form.set({ rating: stars });
  };
  const choose = (reason: string) => {
    const isNew = !chosen.includes(reason);
    const next = isNew ? [...chosen, reason] : chosen.filter((each) => each !== reason);
    form.set({ chosen: next, comment: commentOf(next) });
    if (isNew && reason === NO_SHOW)
      confirmNotUsed(() =>
        form.set({ chosen: form.get().chosen.filter((each) => each !== reason) }),
      );
  };
  const toggleBlock = () => form.set({ isBlocked: !isBlocked });

  const send = () => {
    logAction('Submit Feedback', listed);
    if (!taken && isLow(rating) && !chosen.length && !comment.trim())
      return showAlert(get('APP_NAME'), get('BELOW_3_STAR'), [{ text: get('OK') }]);
    const review = booking && reviewOf(booking, me, { rating, chosen, comment, isBlocked });
    if (review) sendFeedback(review);
  };

  // Once the feedback has arrived, only what was refused after it can still be changed.
  const reasons = reasonsFor(rating, me.isTranslator).filter(
    (reason) => !taken || (reason === NO_SHOW && chosen.includes(reason)),
  );
  return (
    <FormScene
      title={person?.name}
      isTitleTranslationCode={false}
      isBusy={!booking && failure === undefined}
      isSending={isSending}
      footer={<FormButtons title="SEND" disabled={!person} onPress={send} />}
    >
      {!person && <LoadFailure reason={failure} onRetry={askAgain} />}
      {taken ? (
        <View style={styles.taken}>
          <Icon name="checkmark-circle" size={28} color={theme.colors.dark2} />
          <Text tag="h3" style={styles.takenText}>
            {get('FEEDBACK_SUCCESS')}
          </Text>
        </View>
      ) : (
        <View style={styles.question}>
          <Text tag="h2" role="heading" style={styles.heading}>
            {get('HOW_WAS_YOUR_BOOKING_EXPERIENCE')}
          </Text>
          <Stars
            size={42}
            rating={rating}
            label={get('HOW_WAS_YOUR_BOOKING_EXPERIENCE')}
            onRate={rate}
          />
        </View>
      )}
      {reasons.length > 0 && (
        <Section title={get('SELECT_ONE_OR_MORE_REASONS')}>
          <View style={styles.rows}>
            {reasons.map((reason) => (
              <CheckBoxItem
                key={reason}
                item={reason}
                title={get(reason)}
                isChecked={chosen.includes(reason)}
                onClickCheckBox={choose}
                listItemTitleStyle={styles.reason}
                listItemContainerStyle={[styles.row, chosen.includes(reason) && styles.chosen]}
              />
            ))}
          </View>
        </Section>
      )}
      {!taken && (
        <Section title={get('OTHER_COMMENTS')}>
          <TextField
            multiline
            label={get('OTHER_COMMENTS')}
            placeholderText={get('DESCRIBE_INTERPRETATION')}
            value={comment}
            onChangeText={(text) => form.set({ comment: text })}
          />
        </Section>
      )}
      {canBlock(rating, me) && (
        <Section title={get('DO_YOU_WANT_TO_BLOCK_THIS_INTERPRETER')}>
          <View style={styles.rows}>
            <Answer title="NO_DONT_BLOCK" isChecked={!isBlocked} onPress={toggleBlock} />
            <Answer title="YES_BLOCK" isChecked={isBlocked} onPress={toggleBlock} />
          </View>
        </Section>
      )}
    </FormScene>
  );
});

/**
 * The interpreter is paid all the same; the booking counts as not used from then on. What another message
 * took away unanswered isn't confirmed.
 */
const confirmNotUsed = (takeBack: () => void) => {
  const confirm = () =>
    showAlert(get('PLEASE_CONFIRM'), get('CONFIRM_THAT_THE_CUSTOMER_DID_NOT_NEED_INTERPRETER'), [
      { text: get('CANCEL'), style: 'cancel', onPress: takeBack },
      { text: get('OK') },
    ]);
  const ok = { text: get('OK'), onPress: confirm };
  showAlert(get('INFORMATION'), get('USE_CUSTOMER_DIDNT_CALL'), [ok], takeBack);
};

type AnswerProps = { title: TextKey; isChecked: boolean; onPress: () => void };

const Answer = ({ title, isChecked, onPress }: AnswerProps) => (
  <CheckBox
    isChecked={isChecked}
    rightText={get(title)}
    textTag="h4"
    textStyle={isChecked && styles.answered}
    onClick={onPress}
    style={styles.answer}
  />
);

const { colors, fonts, borderColors } = theme;

const styles = StyleSheet.create({
  question: { alignItems: 'center', gap: 12, paddingVertical: 10 },
  heading: { textAlign: 'center', color: colors.dusky, fontFamily: fonts.bold },
  taken: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingVertical: 10 },
  takenText: { flexShrink: 1, color: colors.dusky, fontFamily: fonts.bold },
  rows: { overflow: 'hidden', borderRadius: 10, backgroundColor: colors.white },
  row: {
    minHeight: 48,
    paddingHorizontal: 14,
    borderBottomWidth: 1,
    borderColor: borderColors.light,
  },
  reason: { color: colors.dusky },
  chosen: { backgroundColor: colors.lightPrimary },
  answer: { minHeight: 48, paddingHorizontal: 14 },
  answered: { color: colors.dusky, fontFamily: fonts.bold },
});
