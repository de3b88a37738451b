/*
 * Asks an interpreter to accept or reject an offer, and lists the jobs that they would lose by
 * accepting. Two exported wrappers supply the wording and hand over to one shared component, which
 * keeps the chosen answer in local state until "OK" is pressed. Rejecting just leaves the scene.
 * Accepting dispatches `acceptBooking` with the conflicting jobs and the instruction to withdraw
 * from them. While the store reports `isPotentialLoading`, the button is disabled and a spinner
 * shows.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View, type StyleProp, type TextStyle } from 'react-native';
import {
  centeredContent,
  Field,
  LightBoxModal,
  PressArea,
  RadioMark,
  SceneFrame,
  Spinner,
  StrongButton,
  Text,
  useIsLargeText,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { dateText } from '@/core/dates';
import { Router } from '@/core/router';
import { splitTextFoVoiceOver } from '@/core/screenReaderTexts';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { bookings } from '@/store/bookings';
import { offerTexts } from '@/store/bookings/bookingTexts';
import type { Acceptance } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { useStore } from '@/store/kit/useStore';
import { shownLanguage } from '@/store/languages/service';

/**
 * `conflictedBookings` may be missing or null: the question is then still asked, but with an empty
 * list of jobs.
 */
type Props = { booking: Acceptance; conflictedBookings?: Booking[] | null };

/** Asks whether to accept an offer and withdraw from the jobs that it overlaps with. */
export const ConflictedBookingConfirmation = ({ booking, conflictedBookings }: Props) => (
  <Confirmation
    booking={booking}
    conflicts={conflictedBookings}
    title={get('CONFLICT_WITH_OTHER_BOOKING_TITLE')}
    question={get('ACCEPT_CONFLICTED_BOOKING_CONFIRMATION')}
    options={{ accepted: get('ACCEPT_AND_WITHDRAW_SINGLE_BOOKING'), rejected: get('REJECT') }}
  />
);

type GroupBookingConfirmationProps = {
  booking: Booking;
  conflictedWithBookings?: Booking[] | null;
};

/** Asks whether to accept a group whose sessions overlap with the interpreter's own jobs. */
export const GroupBookingConfirmation = ({
  booking,
  conflictedWithBookings,
}: GroupBookingConfirmationProps) => {
  // The group can be absent. `group && conflictedWithBookings` then passes that empty value on
  // instead of the jobs, so none are listed and none go along with the acceptance.
  const group = booking.booking_group;
  // The extra message depends on the group's `same_translator`. Without it, `undefined` leaves the
  // paragraph out.
  return (
    <Confirmation
      booking={booking}
      conflicts={group && conflictedWithBookings}
      title={get('ACCEPT_GROUP_BOOKING_MESSAGE')}
      message={group?.same_translator ? get('SAME_INTERPRETER_CONFLICT_MESSAGE') : undefined}
      question={get('CONFIRMATION_QUESTION')}
      options={{
        accepted: get('ACCEPT_AND_WITHDRAW_GROUP_BOOKING'),
        rejected: get('REJECT_GROUP_BOOKING'),
      }}
    />
  );
};

/**
 * These keys are both the state of the radio group and the index into `options`. A new answer
 * needs an entry in the rendered array and its own branch in `submit`, where everything except
 * 'rejected' and "no answer" falls through to acceptance.
 */
type Answer = 'accepted' | 'rejected';

type ConfirmationProps = {
  booking: Acceptance;
  /** The jobs that the interpreter gives up when they accept the offer. */
  conflicts?: Booking[] | null;
  title: string;
  /**
   * An empty string has the same effect as leaving it out, because the paragraph is rendered only
   * for `!!message`.
   */
  message?: string;
  question: string;
  options: Record<Answer, string>;
};

function Confirmation({
  booking,
  conflicts,
  title,
  message,
  question,
  options,
}: ConfirmationProps) {
  // Starts undefined, so that neither option is preselected and the interpreter has to decide for
  // themselves.
  const [answer, setAnswer] = useState<Answer>();
  // Comes from the store, so other work that sets this flag disables "OK" too. Once it is set, a
  // second tap can't dispatch the acceptance again.
  const isBusy = useStore(({ bookings }) => bookings.isPotentialLoading);
  // Set by pressing "OK" without an answer, and not reset afterwards. The field is marked by
  // `wasTried && !answer`, so choosing an option removes the mark although this stays true.
  const [wasTried, setWasTried] = useState(false);
  // Rejection pops the scene at once and sends nothing to the store; acceptance dispatches and
  // doesn't navigate from here. The offer is spread first, so that `withdraw_other_bookings` and
  // `conflicts` win over fields of the same name in it.
  const submit = () => {
    if (answer === 'rejected') Router.pop();
    else if (!answer) setWasTried(true);
    else
      AppStore.dispatch(
        bookings.actions.acceptBooking({ ...booking, withdraw_other_bookings: true, conflicts }),
      );
  };
  // Escape has the same effect as rejecting: it pops the scene without a dispatch. The lines from
  // `offerTexts` serve as their own React keys, so they must differ from one another.
  return (
    <LightBoxModal onEscape={Router.pop}>
      <SceneFrame title="CONFIRMATION" hideUrgentInfoBox>
        <ScrollView contentContainerStyle={styles.page}>
          <Text role="heading" tag="h3" style={styles.title}>
            {title}
          </Text>
          {offerTexts(booking).map((text) => (
            <Text key={text} style={styles.message}>
              {text}
            </Text>
          ))}
          {!!message && <Text style={styles.message}>{message}</Text>}
          <View style={styles.bookings}>
            {conflicts?.map((each) => (
              <ConflictingBooking key={each.id} booking={each} />
            ))}
          </View>
          <Text role="heading" tag="h3" style={[styles.title, styles.question]}>
            {question}
          </Text>
          <Field isMissing={wasTried && !answer}>
            <View role="radiogroup" aria-label={question} style={styles.options}>
              {(['accepted', 'rejected'] as const).map((option) => (
                <PressArea
                  key={option}
                  role="radio"
                  aria-checked={answer === option}
                  onPress={() => setAnswer(option)}
                  style={[styles.option, answer === option && styles.chosen]}
                >
                  <RadioMark isSelected={answer === option} />
                  <Text style={styles.optionText}>{options[option]}</Text>
                </PressArea>
              ))}
            </View>
          </Field>
        </ScrollView>
        <View style={styles.footer}>
          <StrongButton
            noMargin
            title={get('OK')}
            disabled={isBusy}
            isReady={!!answer}
            onPress={submit}
          />
        </View>
        <Spinner visible={isBusy} />
      </SceneFrame>
    </LightBoxModal>
  );
}

/**
 * The row is a single accessible element, so a screen reader reads one joined label instead of
 * stepping through eight separate texts.
 */
function ConflictingBooking({ booking }: { booking: Booking }) {
  const { id, language_name, type, due, will_end_at } = booking;
  // Empty parts are dropped before joining: "Arabic" and "Phone" give "Arabic - Phone", while a
  // job without a language to show gives "Phone", with no stray hyphen.
  const info = [shownLanguage(language_name), BookingRules.bookingType(type)]
    .filter(Boolean)
    .join(' - ');
  // A start of 10:00 and an end of 10:30 give "10:00-10:30". If one of them formats to an empty
  // text, the other stands alone.
  const time = [dateText(due, 'HH:mm'), dateText(will_end_at, 'HH:mm')].filter(Boolean).join('-');
  const date = dateText(due, 'ddd, DD MMM YYYY');
  return (
    <View
      accessible
      accessibilityLabel={[splitTextFoVoiceOver(id), info, date, time].join(', ')}
      style={styles.booking}
    >
      <Fact label="BOK_NR" value={`#${id}`} />
      <Fact label="BOOKING_INFO" value={info} />
      <Fact label="DATE" value={date} style={styles.date} />
      <Fact label="TIME" value={time} />
    </View>
  );
}

/**
 * `label` is a translation key, but `value` is shown as it is, so callers must pass finished text.
 */
type FactProps = { label: TextKey; value: string; style?: StyleProp<TextStyle> };

const Fact = ({ label, value, style }: FactProps) => {
  // With large text, the row and column styles are dropped and the value moves below its label.
  // Otherwise the label takes 40% of the width and the value fills the rest.
  const isLargeText = useIsLargeText();
  return (
    <View style={!isLargeText && styles.fact}>
      <Text style={[styles.label, !isLargeText && styles.column]}>{get(label)}</Text>
      <Text style={[styles.value, !isLargeText && styles.besideLabel, style]}>{value}</Text>
    </View>
  );
};

/**
 * In `page` and `footer`, the padding comes after the spread, so that it wins over any padding in
 * `centeredContent`. Both use 20 at the sides, which lines the button up with the scrolled
 * content.
 */
const styles = StyleSheet.create({
  page: { ...centeredContent, padding: 20, gap: 12 },
  title: { textAlign: 'center', color: theme.colors.primary, fontFamily: theme.fonts.bold },
  message: { textAlign: 'center', color: theme.textColor.dark },
  bookings: { marginTop: 4 },
  question: { marginTop: 12 },
  options: { gap: 10 },
  option: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 52,
    padding: 12,
    gap: 12,
    borderWidth: 1,
    borderRadius: 12,
    borderColor: theme.colors.grey,
  },
  chosen: { borderColor: theme.colors.primary, backgroundColor: theme.colors.lightPrimary },
  optionText: { flex: 1, color: theme.colors.dusky, fontFamily: theme.fonts.medium },
  // The footer doesn't scroll, so that "OK" stays visible below a long list of jobs.
  footer: { ...centeredContent, paddingVertical: 12, paddingHorizontal: 20 },
  booking: { paddingVertical: 14, gap: 6, borderBottomWidth: 1, borderColor: theme.colors.grey },
  fact: { flexDirection: 'row', gap: 12 },
  label: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  column: { width: '40%' },
  value: { color: theme.colors.dusky },
  besideLabel: { flex: 1 },
  // Begin weekdays and months with a capital letter, also in languages that write them in lower
  // case.
  date: { textTransform: 'capitalize' },
});
