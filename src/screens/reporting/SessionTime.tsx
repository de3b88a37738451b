/*
 * Holds the dialogs and forms for checking the time of a session. `EditSessionTime` saves nothing
 * itself: it keeps its entries in a draft and hands them to the caller's listener.
 * `EditSessionTimeModal` loads the full booking, then lets `CheckSessionTime` confirm or correct
 * the time through the store's `getCosting`. `QuestionCard` gives the two-button dialogs a common
 * look, and `EditEndTime` and `SessionTime` only demonstrate a layout.
 */
import { useState, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  createForm,
  DialogCard,
  FormButtons,
  FormScene,
  LoadFailure,
  PressArea,
  Section,
  Spinner,
  Text,
  TextField,
  useDraft,
  useField,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { parseSessionTime, withoutSeconds, withSeconds } from '@/core/clockTimes';
import { dayjs } from '@/core/dates';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useFullBooking } from '@/screens/bookings/useFullBooking';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { BreakField, suggestedBreak, TimeField, type BreakOption } from './fields';
import { useSalary } from './travel';

/**
 * The time has passed through `withSeconds`. `breakMinutes` is null if the loaded settings say
 * that breaks aren't paid, which differs from a break of zero minutes.
 */
type Listener = (
  booking: Booking,
  sessionTime: string,
  comment: string,
  breakMinutes: BreakOption['value'] | null,
) => void;

type Props = {
  booking: Booking;
  /** The length of the session, "HH:mm:ss". */
  sessionTime: string;
  /** Whether to ask the interpreter if the time is right, because the session was ended late. */
  notice?: boolean;
  sessionTimeListener: Listener;
};

/**
 * How long ago the session should have ended, such as "1 tim 5 min". Empty for less than a minute.
 */
const delayText = ({ due, duration }: Booking): string => {
  // For a session due at 10:00 and booked for 60 minutes, 12:05 is 65 minutes late, which gives "1
  // tim 5 min". `?? null` matters because dayjs reads undefined as the current time but null as an
  // invalid date.
  const delay = dayjs().diff(dayjs(due ?? null).add(duration ?? 0, 'minutes'), 'minutes');
  // An invalid date makes `delay` NaN, and every comparison with NaN is false. Negating `>=`
  // therefore returns the empty text, where `delay < 1` would let NaN through.
  if (!(delay >= 1)) return '';
  const hours = delay >= 60 ? `${Math.floor(delay / 60)} tim ` : '';
  return hours + (delay % 60 ? `${delay % 60} min` : '');
};

/**
 * Lets the user confirm or correct the time of a session, and passes it to `sessionTimeListener`.
 */
export function EditSessionTime({ booking, sessionTime, notice, sessionTimeListener }: Props) {
  // Worked out once, so the delay in the question doesn't grow while the user reads it. It stays
  // empty for customers and for sessions without a `notice`.
  const [delay] = useState(() =>
    notice && AppStore.getState().user.isTranslator ? delayText(booking) : '',
  );
  // With a delay, the form opens as a question: YES submits the time as it stands, and NO uncovers
  // the fields. Without one, the fields appear at once.
  const [isAsking, setAsking] = useState(!!delay);
  // The draft belongs to the booking, so entries from an earlier visit can be restored. The
  // function supplies the starting values for a new draft.
  const { form } = useDraft(`session ${booking.id}`, () =>
    createForm({
      time: parseSessionTime(sessionTime),
      comment: '',
      chosenBreak: suggestedBreak(booking),
    }),
  );
  const { time, comment, chosenBreak } = useField(form, (fields) => fields);
  // Leaves the travel settings out, as this form has no journey.
  const { isLoading, setting, retry } = useSalary(booking.id, { withTravel: false });
  // The strict comparison yields a real boolean. A number 0 in front of `&&` would otherwise be
  // rendered as content.
  const isBreakPaid = setting?.will_pay_break === true;

  const submit = () => {
    logAction('Submit Session Time', booking);
    // Loaded settings decide whether the break counts: paid gives the chosen minutes, unpaid gives
    // null. If there are no settings, for example after a failed load, the chosen or suggested
    // break is passed on instead of being dropped.
    const isBreakKnown = isBreakPaid || !setting;
    const minutes = isBreakKnown ? chosenBreak.value : null;
    sessionTimeListener(booking, withSeconds(time), comment, minutes);
    Router.pop();
  };

  // The title is finished text with the booking's number in it, so `FormScene` is told not to look
  // it up as a translation key.
  return (
    <FormScene
      title={`${get('BOOKING_ID')}: ${booking.id}`}
      isTitleTranslationCode={false}
      isBusy={isLoading}
      onRetry={retry}
      footer={
        isAsking ? (
          <FormButtons
            title="YES"
            cancelTitle="NO"
            onPress={submit}
            onCancel={() => setAsking(false)}
          />
        ) : (
          <FormButtons title="SAVE" onPress={submit} />
        )
      }
    >
      {isAsking ? (
        <Section title={get('SESSION_TIME_CHECK')}>
          <Text style={styles.text}>
            {get('SESSION_TIME_INTERPRETER_CONFIRM', { diff: delay })}
          </Text>
        </Section>
      ) : (
        <Section title={get('IS_THIS_CORRECT')}>
          <TimeField
            label={get('INTERPRETATION_TIME')}
            value={withoutSeconds(time)}
            onChange={(next) => form.set({ time: next })}
          />
          {isBreakPaid && (
            <BreakField value={chosenBreak} onChange={(next) => form.set({ chosenBreak: next })} />
          )}
          <TextField
            multiline
            label={get('ENTER_COMMENT')}
            value={comment}
            onChangeText={(text) => form.set({ comment: text })}
          />
        </Section>
      )}
    </FormScene>
  );
}

/**
 * Lets the customer check the session time before the invoice is loaded, as the invoice depends on
 * it.
 */
export function EditSessionTimeModal({ booking: listed }: { booking: Booking }) {
  // The check is mounted once the full booking is there, so its state starts from complete data.
  // Until then the dialog shows a spinner, or a retry after a failure, and can be left either way.
  const { booking, failure, reload } = useFullBooking(listed);
  if (booking) return <CheckSessionTime booking={booking} />;
  return (
    <DialogCard onLeave={Router.pop} style={styles.waiting}>
      <LoadFailure reason={failure} onRetry={reload} />
      <Spinner visible={failure === undefined} />
    </DialogCard>
  );
}

function CheckSessionTime({ booking }: { booking: Booking }) {
  const registered = withoutSeconds(parseSessionTime(booking.session_time));
  const [isEditing, setEditing] = useState(false);
  // Empty means that the user hasn't picked a time. The registered time is offered as the picker's
  // `initialTime` rather than stored here, so `save` can tell an untouched picker from a choice.
  const [picked, setPicked] = useState('');
  const { getCosting } = useActions(bookings);
  // Comes from the store, so it covers the request that `save` starts. It disables both answers
  // and shows the spinner meanwhile, which prevents a second request.
  const isBusy = useStore((state) => state.bookings.loading);

  // Accepts the registered time: `isTimeAgreed` goes to `getCosting` without a new session time.
  const confirm = () => {
    // The dialog leaves first, and the request follows 100 ms later, when this scene is no longer
    // in the way of one that the invoice may open. The callback needs nothing but the booking and
    // the action, so it can run after the dialog has gone.
    Router.pop();
    setTimeout(() => getCosting({ booking, isTimeAgreed: true }), 100);
  };
  const save = () => {
    // Without a change, only confirm the time. Saving an empty time would set the invoice to zero.
    if (!picked) return confirm();
    // Nobody is asked about the break here, so the booking's minutes are sent along unchanged, or
    // 0 if it has none. Leaving them out would make a correction of the time affect more than the
    // time.
    const sessionTime = {
      booking,
      session_time: withSeconds(picked),
      comment: '',
      bookingId: booking.id,
      break_minutes: booking.break_minutes ?? 0,
    };
    // In contrast to `confirm`, the dialog isn't popped here. It stays visible with its answers
    // disabled while the store is loading.
    getCosting({ booking, sessionTime });
  };

  // The first step shows the registered time. YES goes on to the invoice, and EDIT switches to the
  // second card within the same dialog scene.
  if (!isEditing)
    return (
      <QuestionCard
        label={get('CONFIRMATION')}
        answers={[
          { title: get('EDIT'), onPress: () => setEditing(true) },
          { title: get('YES'), onPress: confirm },
        ]}
      >
        <Text style={questionStyles.text}>{get('VERIFY_TIME_PDF')}</Text>
        <Text tag="h3" style={questionStyles.text}>
          {`${get('SESSION_TIME')}: `}
          <Text tag="h3" style={questionStyles.value}>
            {registered}
          </Text>
        </Text>
        <Text style={questionStyles.text}>{get('IS_THIS_CORRECT')}</Text>
      </QuestionCard>
    );

  // Both answers lead on to the invoice. CANCEL drops the picked time and confirms the registered
  // one, whereas SAVE sends the picked time if there is one.
  return (
    <>
      <QuestionCard
        label={get('EDIT_SESSION')}
        answers={[
          { title: get('CANCEL'), onPress: confirm, disabled: isBusy },
          { title: get('SAVE'), onPress: save, disabled: isBusy },
        ]}
      >
        <Text style={questionStyles.text}>{get('CURRENT_REGISTERED_TIME')}</Text>
        <Text tag="h3" style={questionStyles.value}>
          {registered}
        </Text>
        <TimeField
          label={get('WHAT_IS_CORRECT_TIME')}
          value={picked}
          initialTime={registered}
          onChange={setPicked}
        />
      </QuestionCard>
      <Spinner visible={isBusy} />
    </>
  );
}

/**
 * Fixed texts for the mock-up below. They aren't calculated from each other or from a booking.
 */
const end = '12.30';
const duration = '1.30';

/**
 * Stands behind the save buttons of both mock-ups, which need a handler.
 */
const doNothing = () => {};

/** A mock-up of a question about the end of a session, with made-up times. No screen opens it. */
export function EditEndTime() {
  // Starts with the question and moves to the editing card on Edit. There is no way back to the
  // question, as Cancel closes the dialog.
  const [isEditing, setEditing] = useState(false);
  // Highlights a time, either on a line of its own or nested in a sentence.
  const value = (text: string) => <Text style={questionStyles.value}>{text}</Text>;

  return isEditing ? (
    <QuestionCard
      label="Edit Time"
      answers={[
        { title: 'Cancel', onPress: Router.pop },
        { title: 'Save', onPress: doNothing },
      ]}
    >
      <Text style={questionStyles.text}>Current registered session time</Text>
      {value(end)}
      <Text style={questionStyles.text}>What time did the session end?</Text>
    </QuestionCard>
  ) : (
    <QuestionCard
      label="Confirmation"
      answers={[
        { title: 'Edit', onPress: () => setEditing(true) },
        { title: 'Yes', onPress: Router.pop },
      ]}
    >
      <Text style={questionStyles.text}>You ended the session at {value(end)}</Text>
      <Text style={questionStyles.text}>Total duration is {value(duration)}</Text>
      <Text style={questionStyles.text}>Is the end time correct?</Text>
    </QuestionCard>
  );
}

/**
 * `title` is the text on the button and also its React key, so the two answers of a card need
 * different titles.
 */
type Answer = { title: string; onPress: () => void; disabled?: boolean };

type QuestionCardProps = {
  label: string;
  /** The two buttons of the card. The second one confirms. */
  answers: [Answer, Answer];
  /**
   * Shown between the label and the buttons. The texts usually take their styles from
   * `questionStyles`, which centre them like the label.
   */
  children: ReactNode;
};

/** A question in a dialog, which can be closed without an answer. */
function QuestionCard({ label, answers, children }: QuestionCardProps) {
  // Leaving the dialog pops it without calling an answer, so the time is neither confirmed nor
  // changed. The position decides the look: the answer at index 1 gets the primary colour, so
  // swapping the pair would highlight the wrong button.
  return (
    <DialogCard onLeave={Router.pop} style={styles.card}>
      <View style={styles.body}>
        <View style={styles.pill}>
          <Text role="heading" style={styles.label}>
            {label}
          </Text>
        </View>
        {children}
      </View>
      <View style={styles.answers}>
        {answers.map(({ title, onPress, disabled }, index) => (
          <PressArea
            key={title}
            onPress={onPress}
            disabled={disabled}
            aria-disabled={disabled}
            style={[styles.answer, index === 1 && styles.yes, disabled && styles.off]}
          >
            <Text style={[styles.title, index === 1 && styles.yesTitle]}>{title}</Text>
          </PressArea>
        ))}
      </View>
    </DialogCard>
  );
}

/** Styles of the texts inside a `QuestionCard`. */
const questionStyles = StyleSheet.create({
  text: { color: theme.colors.dusky, textAlign: 'center' },
  value: { color: theme.colors.primary, fontFamily: theme.fonts.bold, textAlign: 'center' },
});

/**
 * Has to stand above `styles`, which reads both names as soon as the module is loaded. The
 * components can use `styles` before its declaration because they run later.
 */
const { colors, fonts } = theme;

/**
 * A mock-up of a form for the start and end of a session. No screen opens it, and it saves nothing.
 */
export function SessionTime({ data }: { data: Pick<Booking, 'id'> }) {
  // The clock is read once for both fields, so start and end begin with the same minute, such as
  // 14:05. The state setter replaces the whole object, which is why the handlers spread `times` to
  // keep the other value.
  const [times, setTimes] = useState(() => {
    const now = dayjs().format('HH:mm');
    return { start: now, end: now };
  });
  // Only the booking's number is taken from `data`. The chosen times live in this component and
  // are lost when it closes.
  return (
    <FormScene
      title={`${get('BOOKING_ID')}: ${data.id}`}
      isTitleTranslationCode={false}
      footer={<FormButtons title="SAVE" onPress={doNothing} />}
    >
      <Section title={get('OTHER_TIME')}>
        <Text style={styles.text}>{get('ENTER_START_END_TIME')}</Text>
        <TimeField
          label={get('START_TIME')}
          value={times.start}
          onChange={(start) => setTimes({ ...times, start })}
        />
        <TimeField
          label={get('END_TIME')}
          value={times.end}
          onChange={(end) => setTimes({ ...times, end })}
        />
      </Section>
    </FormScene>
  );
}

/**
 * `card` removes the dialog's own padding and gap so that the answers reach its edges, and clips
 * them to its outline; `body` gives the content its padding back. `flex: 1` makes the two answers
 * equally wide. In the button's style array `off` comes last, so it dims either answer without
 * changing its colour.
 */
const styles = StyleSheet.create({
  text: { color: theme.colors.dusky },
  waiting: { minHeight: 200 },
  card: { padding: 0, gap: 0, overflow: 'hidden' },
  body: { padding: 20, gap: 14 },
  pill: {
    alignSelf: 'center',
    paddingHorizontal: 16,
    paddingVertical: 6,
    borderRadius: 20,
    backgroundColor: colors.lightPrimary,
  },
  label: { color: colors.primary, fontFamily: fonts.bold, textAlign: 'center' },
  answers: { flexDirection: 'row' },
  answer: {
    flex: 1,
    minHeight: 52,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 8,
    backgroundColor: colors.light,
  },
  yes: { backgroundColor: colors.primary },
  off: { opacity: 0.5 },
  title: { color: colors.dusky, fontFamily: fonts.bold, textAlign: 'center' },
  yesTitle: { color: colors.white },
});
