/*
 * Lets a user report the length of a session, the journey, or both in one form. A form with a
 * journey passes through `LoadedReport` first; a form without one starts in `Report` right away.
 * `Report` freezes most props of its first render and derives the initial values from them, while
 * edits go into a draft that outlives the screen. On SEND, `submit` checks the entries, lets
 * `reportToSend` work out the parts to send and asks about overlong sessions, before `save` passes
 * the result to the store.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  createForm,
  FormButtons,
  FormScene,
  Icon,
  LoadFailure,
  PressArea,
  Section,
  Text,
  TextField,
  useDraft,
  useField,
} from '@/components';
import { clockTime, minutesOf, parseSessionTime } from '@/core/clockTimes';
import { Config } from '@/core/config';
import { logAction } from '@/core/logAction';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { firstRecord } from '@/core/serverValues';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { useFullBooking } from '@/screens/bookings/useFullBooking';
import { bookings } from '@/store/bookings';
import type { CombinedReport } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { initialReport, isTravelLocked, reportToSend, type ReportValues } from './combinedReport';
import { BreakField, JourneyFields, suggestedBreak, TimeField } from './fields';
import { modeName, SUSPICIOUS_MINUTES, travelModes, type Mode } from './travel';
import { usePaySettings } from './usePaySettings';

type Props = {
  booking: Booking;
  /** The session time that the form suggests, "HH:mm:ss". By default, that of the booking. */
  sessionTime?: string;
  /**
   * The two flags choose the sections of the form and may both be set. They also decide its title,
   * the draft it uses and the checks on SEND.
   */
  isSessionTime?: boolean;
  isTravelTime?: boolean;
  /**
   * The callbacks travel with their part of the report, so one is passed on only if that part is
   * sent.
   */
  onFinishedSessionTime?: () => void;
  onFinishedTravelTime?: () => void;
  title?: string;
};

/**
 * All of this is kept in the draft, not in component state. A form that is closed and reopened
 * therefore still knows what it sent last and which booking the user's edit was based on.
 */
type FormFields = ReportValues & {
  /** The last report that was sent from this form. */
  sent: Partial<CombinedReport>;
  /**
   * The booking as it was when the user first edited the session time. Saving compares it with the
   * server's current version, and warns the user if somebody else has changed the time.
   */
  editedBooking?: Booking;
};

const showError = (key: TextKey) => showAlert(get('APP_NAME'), get(key));

/**
 * The test for both flags has to come first, or the combined form would get the title of the
 * session form. The result is also part of the draft's key, which gives the session, travel and
 * combined forms of one booking separate drafts.
 */
const titleOf = ({ isSessionTime, isTravelTime }: Props) =>
  (isSessionTime && isTravelTime && 'SESSION_AND_TRAVEL_TIME') ||
  (isSessionTime && 'EDIT_SESSION') ||
  (isTravelTime && 'TRAVEL_TIME') ||
  undefined;

export const SessionAndTravelTime = (props: Props) =>
  props.isTravelTime ? <LoadedReport {...props} /> : <Report {...props} />;

/** Loads the full booking first: a list's record may lack the saved journey. */
function LoadedReport(props: Props) {
  // Holds on to the first record, so a new object from the parent doesn't reach the loader while
  // the form is open.
  const [listed] = useState(props.booking);
  // While both `booking` and `failure` are undefined, loading is still going on. The scene shown
  // until the booking arrives has no footer, so nothing can be sent from incomplete data.
  const { booking, failure, reload } = useFullBooking(listed);
  if (booking) return <Report {...props} booking={booking} />;
  return (
    <FormScene title={titleOf(props)} isBusy={failure === undefined}>
      <LoadFailure reason={failure} onRetry={reload} />
    </FormScene>
  );
}

function Report(props: Props) {
  // Unlike the props frozen below, the callbacks come from the latest render, so a save calls the
  // parent's current functions.
  const { onFinishedSessionTime, onFinishedTravelTime } = props;
  // Keep the booking as the user saw it: saving compares it with the server's record, and warns if
  // the session time has changed.
  const [{ booking, sessionTime, isSessionTime, isTravelTime }] = useState(props);
  // A time from the caller takes precedence over the booking's own. With neither, the suggestion
  // is an empty string.
  const [suggestedTime] = useState(() => {
    const time = sessionTime ?? booking.session_time;
    return time ? parseSessionTime(time) : '';
  });
  // Computed once, because `reportToSend` gets it as the starting point beside the current
  // entries. A value that moved with later renders could hide what the user changed.
  const [initial] = useState(() => initialReport(booking, suggestedTime));
  const { form } = useDraft(`${titleOf(props)} ${booking.id}`, () =>
    createForm<FormFields>({ ...initial, sent: {} }),
  );
  // Until the session is edited, `editedBooking` falls back to the booking of this form. The
  // remaining fields, without `sent`, are the user's entries.
  const { sent, editedBooking = booking, ...entered } = useField(form, (fields) => fields);
  const { set: update } = form;
  // Stores the booking together with the edit. Later edits write the same one back, since
  // `editedBooking` then comes from the form, so the draft keeps the booking of the first edit.
  // Changes to the journey or comment call `update` directly and leave it alone.
  const updateSession = (changes: Partial<ReportValues>) => update({ ...changes, editedBooking });

  const { saveSessionAndTravelTime } = useActions(bookings);
  const { isSending, isTranslator, userId } = useStore(({ bookings: { loading }, user }) => ({
    isSending: loading,
    isTranslator: user.isTranslator,
    userId: user.userDetails?.id,
  }));
  // The configuration values are compared with the text 'false', which would count as true in a
  // plain condition. If either one is switched off, the settings aren't requested as needed.
  const { isLoading, settings, retry, ...pay } = usePaySettings(booking.id, {
    isNeeded: Config.BREAK_TIME !== 'false' && Config.INCONVENIENCE_TIME !== 'false',
    withFee: !!isTravelTime,
  });
  // Without loaded settings or a travel setting that pays it, the fee stays undefined and isn't
  // passed on.
  const isFeePaid = !!settings?.travel_setting?.pay_inconvenience_travel_time;
  const inconvenienceFee = isFeePaid ? pay.inconvenienceFee : undefined;

  const save = (report: ReturnType<typeof reportToSend>) => {
    const { sessionTime: session, travelTime: journey } = report;
    // Recorded before the request starts. If the response gets lost, the server may already have
    // the report, and the next SEND can take that into account.
    update({ sent: report });
    // Passes the booking of the first edit, not the current one, for the comparison with the
    // server. A part that is undefined stays undefined, so `&&` adds a callback only to what is
    // sent.
    saveSessionAndTravelTime({
      ...report,
      booking: editedBooking,
      sessionTime: session && { ...session, onFinishedSessionTime },
      travelTime: journey && { ...journey, onFinishedTravelTime },
    });
  };

  // The checks run from the form's own entries to the finished report, and the first failure shows
  // an alert and ends the attempt. Nothing is stored in `sent` or dispatched until all have
  // passed.
  const submit = () => {
    if (isSessionTime && !isTime(entered.sessionTime)) return showError('INVALID_SESSION_TIME');
    // A part missing from the result has nothing to send, so an untouched journey can pass without
    // a travel time. The check `!(… > 0)` below refuses zero as well as NaN, which `<= 0` would
    // let through.
    const report = reportToSend({
      booking,
      isSessionTime,
      isTravelTime,
      suggestedTime,
      initial,
      entered,
      sent,
      userId: userId!,
      inconvenienceFee,
    });
    // Reject a journey without a travel time: it wouldn't be paid.
    if (report.travelTime && !(report.travelTime.travel_time > 0))
      return showError('INVALID_TRAVEL_TIME');
    // The comment on a locked journey can't be sent: say so, instead of reporting success.
    if (!isSessionTime && isTravelLocked(booking) && entered.comment?.trim())
      return showError('CANNOT_SEND_TRAVEL_TIME_MESSAGE');

    // Logged after the checks but before the confirmation, so an attempt that the user then
    // cancels is logged as well.
    logAction('Submit Session and Travel Time', booking);
    // Both sides are minutes: 01:30 gives 90, which exceeds a booking of 60 but not one of 90. A
    // booking without a duration counts as 0, so any time above zero is longer.
    const isLongerThanBooked = minutesOf(entered.sessionTime) > (booking.duration ?? 0);
    // The question is for interpreters, and only if the session is part of this report; sending
    // just a journey or a comment skips it.
    if (report.sessionTime && isTranslator && isLongerThanBooked)
      confirmLongSession(() => save(report));
    else save(report);
  };

  return (
    <FormScene
      title={titleOf(props)}
      isBusy={isLoading}
      isSending={isSending}
      onRetry={retry}
      footer={<FormButtons title="SEND" onPress={submit} disabled={isSending} />}
    >
      {isSessionTime && (
        <Section title={get('SESSION_TIME')}>
          <TimeField
            label={get('INTERPRETATION_TIME')}
            value={entered.sessionTime}
            initialTime={clockTime(booking.duration ?? 0)}
            onChange={(time) => updateSession({ sessionTime: time })}
          />
          {!!settings?.will_pay_break && (
            <BreakField
              value={entered.breakTime ?? suggestedBreak(booking)}
              onChange={(breakTime) => updateSession({ breakTime })}
            />
          )}
        </Section>
      )}
      {isTravelTime && (
        <Section title={get('TRAVEL_TIME')}>
          {isTravelLocked(booking) ? (
            <Text style={styles.text}>{get('CANNOT_SEND_TRAVEL_TIME_MESSAGE')}</Text>
          ) : (
            <>
              <Text style={styles.text}>{get('INDICATE_TRAVEL_TIME')}</Text>
              <ModeChoice value={entered.mode} onChange={(mode) => update({ mode })} />
              <JourneyFields
                journey={entered}
                inconvenienceFee={inconvenienceFee}
                onChange={(changes) => {
                  // The value is stored first and the warning only informs. Changes without a
                  // travel time, such as a new distance, don't trigger it.
                  update(changes);
                  if (changes.travelTime) warnIfShort(minutesOf(changes.travelTime));
                }}
              />
            </>
          )}
        </Section>
      )}
      <Section title={get('COMMENT')}>
        <TextField
          multiline
          label={get('WRITE_COMMENT')}
          value={
            entered.comment ?? ((isTravelTime && firstRecord(booking.travel_time)?.comment) || '')
          }
          onChangeText={(comment) => update({ comment })}
        />
        {isTravelTime && (
          <Text style={[styles.text, styles.pledge]}>{get('TRAVEL_TIME_EDIT_MESSAGE')}</Text>
        )}
      </Section>
    </FormScene>
  );
}

/**
 * `onConfirm` runs on YES alone; CANCEL closes the question and leaves the entries in the form.
 */
const confirmLongSession = (onConfirm: () => void) =>
  Router.open('notificationModal', {
    notificationType: 'warning',
    label: get('SESSION_TIME_CONFIRMATION_MESSAGE'),
    renderButtons: modalButtons(
      {
        title: get('YES'),
        onPress: () => {
          // The question has to go before saving starts. In the opposite order, this pop could
          // remove a message that saving had just opened.
          Router.pop();
          onConfirm();
        },
      },
      { title: get('CANCEL'), color: 'gray', outline: true, onPress: Router.pop },
    ),
  });

/**
 * Includes the limit itself. The alert waits half a second, so it appears after the change has
 * been handled and drawn.
 */
const warnIfShort = (min: number) => {
  const warn = () =>
    showAlert(get('APP_NAME'), get('MODE_OF_TRANSPORT_LESS_OR_EQUAL_3MINS', { min }));
  if (min <= SUSPICIOUS_MINUTES) setTimeout(warn, 500);
};

type ModeChoiceProps = { value: Mode; onChange: (mode: Mode) => void };

/**
 * Holds no state: the chosen mode comes from the form, and a press reports the new one. The check
 * mark and `aria-checked` show the choice without relying on colour.
 */
const ModeChoice = ({ value, onChange }: ModeChoiceProps) => (
  <View role="radiogroup" style={styles.list}>
    {travelModes.map(({ mode, icon }) => {
      const isChosen = mode === value;
      return (
        <PressArea
          key={mode}
          role="radio"
          aria-checked={isChosen}
          onPress={() => onChange(mode)}
          style={[styles.row, isChosen && styles.chosen]}
        >
          <Icon
            name={icon}
            size={22}
            color={isChosen ? theme.colors.primary : theme.colors.darkGray}
          />
          <Text style={[styles.name, isChosen && styles.chosenName]}>{modeName(mode)}</Text>
          {isChosen && <Icon name="checkmark" size={22} color={theme.colors.primary} />}
        </PressArea>
      );
    })}
  </View>
);

/** Accepts lengths of up to 99 hours: some sessions take more than a day. */
const isTime = (text: string) => /^\d\d:[0-5]\d$/.test(text);

/**
 * Later entries in a style array win, so `chosen` replaces the border and background colours of
 * `row`. `name` takes the free width, which pushes the check mark to the right edge.
 */
const styles = StyleSheet.create({
  text: { color: theme.colors.dusky },
  pledge: { fontFamily: theme.fonts.bold },
  list: { gap: 6 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 46,
    paddingHorizontal: 14,
    paddingVertical: 8,
    gap: 12,
    borderWidth: 1,
    borderColor: theme.colors.grey,
    borderRadius: 10,
    backgroundColor: theme.colors.white,
  },
  chosen: { borderColor: theme.colors.primary, backgroundColor: theme.colors.lightPrimary },
  name: { flex: 1, color: theme.colors.dusky, fontFamily: theme.fonts.regular },
  chosenName: { fontFamily: theme.fonts.bold },
});
