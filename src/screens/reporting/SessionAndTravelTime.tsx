import equal from 'fast-deep-equal';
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
import { clockTime, minutesOf, parseSessionTime, withoutSeconds } from '@/core/clockTimes';
import { Config } from '@/core/config';
import { BreakTimeOptions, TravelMode } from '@/core/constants';
import { origin } from '@/core/http/backend';
import type { Id } from '@/core/http/endpoints';
import { logAction } from '@/core/logAction';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { firstRecord } from '@/core/sharedHelpers';
import { theme } from '@/core/theme';
import { get, type TextKey } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { useFullBooking } from '@/screens/bookings/useFullBooking';
import { bookings } from '@/store/bookings';
import type { CombinedReport, TravelReport } from '@/store/bookings/forms';
import type { Booking, SalaryItem } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import {
  BreakField,
  JourneyFields,
  remountPerBooking,
  suggestedBreak,
  TimeField,
  type BreakOption,
} from './fields';
import { journeyReport, modeName, travelModes, useSalary, type Journey, type Mode } from './travel';

type Props = {
  booking: Booking;
  /** The time to suggest, "HH:mm:ss". */
  sessionTime?: string;
  isSessionTime?: boolean;
  isTravelTime?: boolean;
  onFinishedSessionTime?: () => void;
  onFinishedTravelTime?: () => void;
  /** Title of the scene. */
  title?: string;
};

/** The initial values of the form. */
export const initialReport = (booking: Booking, suggestedTime = ''): ReportValues => {
  const saved = firstRecord(booking.travel_time);
  return {
    sessionTime: withoutSeconds(suggestedTime),
    breakTime: BreakTimeOptions.find(({ value }) => value === booking.break_minutes),
    mode: saved?.traveled_by ?? TravelMode.bus,
    travelTime: clockTime(Number(saved?.travel_time ?? 0)),
    distance: String(saved?.travel_distance ?? 0),
  };
};

const showError = (key: TextKey) => showAlert(get('APP_NAME'), get(key));

const titleOf = ({ isSessionTime, isTravelTime }: Props) =>
  (isSessionTime && isTravelTime && 'SESSION_AND_TRAVEL_TIME') ||
  (isSessionTime && 'EDIT_SESSION') ||
  (isTravelTime && 'TRAVEL_TIME') ||
  undefined;

/** Reports the length of a session, the interpreter's journey, or both in one request. */
export const SessionAndTravelTime = remountPerBooking((props: Props) =>
  props.isTravelTime ? <LoadedReport {...props} /> : <Report {...props} />,
);

/**
 * Bookings from a list may lack the saved journey. Load the full booking first, or saving would
 * overwrite it.
 */
function LoadedReport(props: Props) {
  const [listed] = useState(props.booking);
  const { booking, failure, askAgain } = useFullBooking(listed);
  if (booking) return <Report {...props} booking={booking} />;
  return (
    <FormScene title={titleOf(props)} isBusy={failure === undefined}>
      <LoadFailure reason={failure} onRetry={askAgain} />
    </FormScene>
  );
}

function Report(props: Props) {
  const { onFinishedSessionTime, onFinishedTravelTime } = props;
  // Keep the booking as it was opened. If a newer time arrived unseen, saving would replace it
  // without a warning.
  const [{ booking, sessionTime, isSessionTime, isTravelTime }] = useState(props);
  const [suggestedTime] = useState(() => {
    const time = sessionTime ?? booking.session_time;
    return time ? parseSessionTime(time) : '';
  });
  const [initial] = useState(() => initialReport(booking, suggestedTime));
  const { form } = useDraft(`${titleOf(props)} ${booking.id}`, () => createForm(initial));
  const entered = useField(form, (fields) => fields);
  const { set: update } = form;
  /**
   * The last report sent. If its response was lost, it may be saved: send the next one even if the
   * user has restored the original values.
   */
  const [sent, setSent] = useState<Partial<CombinedReport>>({});

  const { saveSessionAndTravelTime } = useActions(bookings);
  const { isSending, isTranslator, userId } = useStore(({ bookings: { loading }, user }) => ({
    isSending: loading,
    isTranslator: user.isTranslator,
    userId: user.userDetails?.id,
  }));
  const salary = useSalary(booking.id, {
    isAsked: Config.BREAK_TIME !== 'false' && Config.INCONVENIENCE_TIME !== 'false',
    withTravel: !!isTravelTime,
  });
  const { will_pay_break, travel_setting } = salary.setting ?? {};
  const inconvenience = travel_setting?.pay_inconvenience_travel_time
    ? salary.inconvenience
    : undefined;

  const isSameTime = entered.sessionTime === initial.sessionTime;
  const isSameBreak = (entered.breakTime?.value ?? 0) === (initial.breakTime?.value ?? 0);
  /** The server has this session. An interpreter can correct it only once: don't send it again. */
  const isSessionReported =
    !!booking.translator_reported_session_time && isSameTime && isSameBreak && !sent.sessionTime;

  const journeyToSend = (): Partial<TravelReport> => {
    if (!isTravelTime) return {};
    const isFirst = !firstRecord(booking.travel_time);
    // Without a session, the form is for the journey: always send the first one.
    const isRequired = !!sent.travelTime || (isFirst && !isSessionTime);
    // If a session is reported as well, a comment alone is about the session.
    const isAboutSession = isSessionTime && (isFirst || !isSessionReported);
    const start = isAboutSession ? { ...initial, comment: entered.comment } : initial;
    return travelReport(booking, entered, isRequired ? undefined : start, userId!, inconvenience);
  };

  const sessionToSend = (isBesideJourney: boolean): CombinedReport['sessionTime'] => {
    if (!isSessionTime || (isBesideJourney && isSessionReported)) return undefined;
    const { breakTime, comment = '' } = entered;
    return {
      bookingId: booking.id,
      session_time: isSameTime ? suggestedTime : `${entered.sessionTime}:00`,
      break_minutes: breakTime?.value ?? null,
      comment,
      onFinishedSessionTime,
    };
  };

  const send = () => {
    if (isSessionTime && !isTime(entered.sessionTime)) return showError('INVALID_SESSION_TIME');
    const { travelTime, inconvenienceTime } = journeyToSend();
    // A journey without a time isn't paid.
    if (travelTime && !(travelTime.travel_time > 0)) return showError('INVALID_TRAVEL_TIME');
    // A locked journey isn't sent. Don't drop its comment and show a success.
    if (!isSessionTime && isTravelLocked(booking) && entered.comment?.trim())
      return showError('CANNOT_SEND_TRAVEL_TIME_MESSAGE');
    logAction('Submit Session and Travel Time', booking);
    const report = {
      booking,
      sessionTime: sessionToSend(!!travelTime),
      travelTime: travelTime && { ...travelTime, onFinishedTravelTime },
      inconvenienceTime,
    };
    const save = () => {
      setSent(report);
      saveSessionAndTravelTime(report);
    };
    const isLonger = minutesOf(entered.sessionTime) > (booking.duration ?? 0);
    if (!report.sessionTime || !isTranslator || !isLonger) return save();
    Router.open('notificationModal', {
      notificationType: 'warning',
      label: get('SESSION_TIME_CONFIRMATION_MESSAGE'),
      renderButtons: modalButtons(
        {
          title: get('YES'),
          onPress: () => {
            Router.pop();
            save();
          },
        },
        { title: get('CANCEL'), color: 'gray', outline: true, onPress: Router.pop },
      ),
    });
  };

  return (
    <FormScene
      title={titleOf(props)}
      isBusy={salary.isLoading}
      isSending={isSending}
      askAgain={salary.askAgain}
      footer={<FormButtons title="SEND" onPress={send} disabled={isSending} />}
    >
      {isSessionTime && (
        <Section title={get('SESSION_TIME')}>
          <TimeField
            label={get('INTERPRETATION_TIME')}
            value={entered.sessionTime}
            initialTime={clockTime(booking.duration ?? 0)}
            onChange={(time) => update({ sessionTime: time })}
          />
          {!!will_pay_break && (
            <BreakField
              value={entered.breakTime ?? suggestedBreak(booking)}
              onChange={(breakTime) => update({ breakTime })}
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
                inconvenience={inconvenience}
                onChange={(changes) => {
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

/** A travel time up to this may be meant as hours: ask the user to check it. */
export const FEW_MINUTES = 3;

const warnIfShort = (min: number) => {
  const warn = () =>
    showAlert(get('APP_NAME'), get('MODE_OF_TRANSPORT_LESS_OR_EQUAL_3MINS', { min }));
  if (min <= FEW_MINUTES) setTimeout(warn, 500);
};

type ModeChoiceProps = { value: Mode; onChange: (mode: Mode) => void };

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

/** The values of the form. The comment is `undefined` until the user edits it. */
export type ReportValues = Journey & {
  /** "HH:mm". */
  sessionTime: string;
  /** Only if the user has chosen it: a suggested break isn't sent. */
  breakTime?: BreakOption;
};

/** How often a journey can be changed in the app. After that, customer service has to do it. */
const MAX_CHANGES = 3;

const isTravelLocked = ({ travel_time }: Booking) =>
  (firstRecord(travel_time)?.travel_time_update_counter ?? 0) >= MAX_CHANGES;

/** A length of time, up to 99 hours: some sessions take more than a day. */
const isTime = (text: string) => /^\d\d:[0-5]\d$/.test(text);

/** The report of the journey, or an empty object if nothing has changed since `start`. */
export function travelReport(
  booking: Booking,
  entered: ReportValues,
  start: ReportValues | undefined,
  userId: Id,
  inconvenience?: SalaryItem,
): Partial<TravelReport> {
  const saved = firstRecord(booking.travel_time);
  const reportOf = ({ comment = saved?.comment ?? '', ...journey }: ReportValues) => {
    const distance = journey.mode === TravelMode.car ? journey.distance : '0';
    return journeyReport(booking, { ...journey, comment, distance }, userId, saved, inconvenience);
  };
  const report = reportOf(entered);
  if (isTravelLocked(booking) || (start && equal(report, reportOf(start)))) return {};
  return { ...report, travelTime: { ...report.travelTime, created_via: origin } };
}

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
