/*
 * Shows the form on which one side of a session rates the other, with stars, ready-made reasons, a
 * comment and, where allowed, a wish to block. The person to rate comes from the fully loaded
 * booking, and nothing can be sent before that. The input lives in a draft for each booking, while
 * the store knows whether the rating was accepted; once it is, the form shrinks to what may still
 * have to be sent. A reason is both a tick and a text in the comment, so ticking and unticking
 * change the two together.
 */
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
import type { Booking } from '@/store/bookings/records';
import { feedbacks } from '@/store/feedbacks';
import { useActions, useStore } from '@/store/kit';
import {
  addReason,
  canBlock,
  isLow,
  NOT_USED,
  otherSide,
  removeReason,
  reasonsFor,
  reviewOf,
  useMe,
} from './review';

/**
 * `rating` is the number of stars to begin with, five if left out. A rating already accepted for
 * this booking takes precedence.
 */
type Props = { booking: Booking; rating?: number };

/** Customers rate the interpreter of a session, and interpreters the customer. */
export function Feedback({ booking: listed, rating: initialRating = 5 }: Props) {
  // Load the full booking: the list's record can still name an interpreter who has been replaced.
  const { booking, failure, reload } = useFullBooking(listed);
  const me = useMe();
  // The store holds one accepted feedback at a time, so the id is compared: feedback on another
  // booking must not make this one look rated.
  const { isSending, accepted } = useStore(({ feedbacks }) => ({
    isSending: feedbacks.loading,
    accepted: feedbacks.accepted?.booking_id === listed.id ? feedbacks.accepted : null,
  }));
  const { sendFeedback } = useActions(feedbacks);
  // `chosen` holds the keys of the reasons; `comment` holds their texts along with what the user
  // typed.
  const { form } = useDraft(`feedback ${listed.id}`, () =>
    createForm({
      rating: accepted?.rating ?? initialRating,
      chosen: [] as string[],
      comment: '',
      isBlocked: false,
    }),
  );
  const { rating, chosen, comment, isBlocked } = useField(form, (fields) => fields);

  // Undefined until the full booking is there. The title, the send button and the offer to load
  // again depend on it.
  const person = booking && otherSide(booking, me);

  const untick = (reason: string) => {
    // Reads the form's current fields, not those of the last render, because `rate` calls this
    // several times in a row and an alert may call it much later. With two reasons chosen, the
    // second call must start from the one left by the first; the rendered values would bring the
    // first reason back.
    const fields = form.get();
    form.set({
      chosen: fields.chosen.filter((other) => other !== reason),
      comment: removeReason(fields.comment, reason),
    });
  };
  const rate = (stars: number) => {
    // Low and high ratings offer different reasons, so crossing the border clears them along with
    // their texts. From five stars to four they stay; from five to two they go. Typed text remains
    // either way.
    if (isLow(stars) !== isLow(rating)) chosen.forEach(untick);
    form.set({ rating: stars });
  };
  const toggleReason = (reason: string) => {
    if (chosen.includes(reason)) return untick(reason);
    form.set({ chosen: [...chosen, reason], comment: addReason(comment, reason) });
    // The reason is ticked before the questions appear, so cancelling has something to undo.
    if (reason === NOT_USED) confirmNotUsed(() => untick(reason));
  };
  // Both options show this one flag, so exactly one of them is ticked.
  const toggleBlock = () => form.set({ isBlocked: !isBlocked });

  const send = () => {
    logAction('Submit Feedback', listed);
    // A low rating needs a reason or a comment, and spaces alone don't count: two stars with a
    // blank comment stop here, three go through. Once the rating is accepted, this no longer
    // applies, as only the remaining part is sent.
    if (!accepted && isLow(rating) && !chosen.length && !comment.trim())
      return showAlert(get('APP_NAME'), get('BELOW_3_STAR'), [{ text: get('OK') }]);
    // All fields are handed over as they stand, even a wish to block whose option a higher rating
    // has hidden; `reviewOf` makes the feedback of them. If it returns nothing, nothing is sent.
    const review = booking && reviewOf(booking, me, { rating, chosen, comment, isBlocked });
    if (review) sendFeedback(review);
  };

  // If the rating was saved, but the report "Customer did not use" has failed, the next attempt
  // only sends this report: hide the other reasons.
  const reasons = reasonsFor(rating, me.isTranslator).filter(
    (reason) => !accepted || (reason === NOT_USED && chosen.includes(reason)),
  );
  // The form is busy only until either the booking or a failure has arrived; after a failure,
  // `reload` tries again while the draft keeps the input.
  return (
    <FormScene
      title={person?.name}
      isTitleTranslationCode={false}
      isBusy={!booking && failure === undefined}
      isSending={isSending}
      footer={<FormButtons title="SEND" disabled={!person} onPress={send} />}
    >
      {!person && <LoadFailure reason={failure} onRetry={reload} />}
      {accepted ? (
        <View style={styles.accepted}>
          <Icon name="checkmark-circle" size={28} color={theme.colors.dark2} />
          <Text tag="h3" style={styles.acceptedText}>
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
                onClickCheckBox={toggleReason}
                listItemTitleStyle={styles.reason}
                listItemContainerStyle={[styles.row, chosen.includes(reason) && styles.chosen]}
              />
            ))}
          </View>
        </Section>
      )}
      {!accepted && (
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
            <BlockOption title="NO_DONT_BLOCK" isChecked={!isBlocked} onPress={toggleBlock} />
            <BlockOption title="YES_BLOCK" isChecked={isBlocked} onPress={toggleBlock} />
          </View>
        </Section>
      )}
    </FormScene>
  );
}

/**
 * Asks interpreters to use the no-show button next time, and to confirm that the customer didn't
 * need them. Calls `untick` if they cancel, or if another alert closes one of the questions.
 */
const confirmNotUsed = (untick: () => void) => {
  // OK needs no handler: the reason is already ticked and simply stays so.
  const confirm = () =>
    showAlert(get('PLEASE_CONFIRM'), get('CONFIRM_THAT_THE_CUSTOMER_DID_NOT_NEED_INTERPRETER'), [
      { text: get('CANCEL'), style: 'cancel', onPress: untick },
      { text: get('OK') },
    ]);
  const ok = { text: get('OK'), onPress: confirm };
  // The second question opens only from the OK of this one. `untick` as the last argument covers
  // an alert that closes without an answer.
  showAlert(get('INFORMATION'), get('USE_CUSTOMER_DIDNT_CALL'), [ok], untick);
};

type BlockOptionProps = { title: TextKey; isChecked: boolean; onPress: () => void };

const BlockOption = ({ title, isChecked, onPress }: BlockOptionProps) => (
  <CheckBox
    isChecked={isChecked}
    rightText={get(title)}
    textTag="h4"
    textStyle={isChecked && styles.chosenOption}
    onClick={onPress}
    style={styles.option}
  />
);

const { colors, fonts, borderColors } = theme;

/**
 * `overflow` clips the rows to the rounded corners, which the background of a chosen first or last
 * row would otherwise cover. `chosen` is applied after `row` and adds only that background.
 */
const styles = StyleSheet.create({
  question: { alignItems: 'center', gap: 12, paddingVertical: 10 },
  heading: { textAlign: 'center', color: colors.dusky, fontFamily: fonts.bold },
  accepted: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingVertical: 10 },
  acceptedText: { flexShrink: 1, color: colors.dusky, fontFamily: fonts.bold },
  rows: { overflow: 'hidden', borderRadius: 10, backgroundColor: colors.white },
  row: {
    minHeight: 48,
    paddingHorizontal: 14,
    borderBottomWidth: 1,
    borderColor: borderColors.light,
  },
  reason: { color: colors.dusky },
  chosen: { backgroundColor: colors.lightPrimary },
  option: { minHeight: 48, paddingHorizontal: 14 },
  chosenOption: { color: colors.dusky, fontFamily: fonts.bold },
});
