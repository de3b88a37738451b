import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { FormButtons, Text } from '@/components';
import { clockTime, minutesOf, withoutSeconds } from '@/core/clockTimes';
import { Config } from '@/core/config';
import { BreakTimeOptions, TravelMode } from '@/core/constants';
import { logAction } from '@/core/logAction';
import { modalButtons } from '@/core/modalButtons';
import { Router } from '@/core/router';
import { firstRecord } from '@/core/sharedHelpers';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { bookings } from '@/store/bookings';
import type { CombinedReport } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { BreakField } from './BreakField';
import { isTime, isTravelLocked, travelReport, type Entered } from './combinedReport';
import { CommentField } from './CommentField';
import { perRecord } from './perRecord';
import { ReportFrame } from './ReportFrame';
import { Section } from './Section';
import { parseSessionTime } from './sessionTimes';
import { suggestedBreak } from './suggestedBreak';
import { TimeField } from './TimeField';
import { TravelFields } from './TravelFields';
import { useSalary } from './useSalary';

type Props = {
  booking: Booking;
  /** The time to propose, "HH:mm:ss". */
  sessionTime?: string;
  isSessionTime?: boolean;
  isTravelTime?: boolean;
  onFinishedSessionTime?: () => void;
  onFinishedTravelTime?: () => void;
  /** The scene's. */
  title?: string;
};

const startOf = (booking: Booking, sessionTime?: string): Entered => {
  const saved = firstRecord(booking.travel_time);
  const time = sessionTime ?? booking.session_time;
  return {
    sessionTime: time ? withoutSeconds(parseSessionTime(time)) : '',
    breakTime: BreakTimeOptions.find(({ value }) => value === booking.break_minutes),
    mode: saved?.traveled_by ?? TravelMode.bus,
    travelTime: clockTime(Number(saved?.travel_time ?? 0)),
    distance: String(saved?.travel_distance ?? 0),
  };
};

const tell = (key: string) => showAlert(get('APP_NAME'), get(key));

/** How long a session took, how the interpreter got there, or both, reported in one go. */
export const SessionAndTravelTime = perRecord(function SessionAndTravelTime({
  booking,
  sessionTime,
  onFinishedSessionTime,
  onFinishedTravelTime,
  ...opened
}: Props) {
  // They are those of the moment at which it was opened.
  const [{ isSessionTime, isTravelTime }] = useState(opened);
  const [entered, setEntered] = useState(() => startOf(booking, sessionTime));
  const change = (changes: Partial<Entered>) => setEntered((held) => ({ ...held, ...changes }));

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

  const reportOf = (): CombinedReport => {
    const { breakTime, comment = '' } = entered;
    const travel = isTravelTime ? travelReport(booking, entered, userId!, inconvenience) : {};
    return {
      booking,
      ...(isSessionTime && {
        sessionTime: {
          bookingId: booking.id,
          session_time: `${entered.sessionTime}:00`,
          break_minutes: breakTime?.value ?? null,
          comment,
          onFinishedSessionTime: onFinishedSessionTime ?? null,
        },
      }),
      ...travel,
      ...(travel.travelTime && {
        travelTime: { ...travel.travelTime, onFinishedTravelTime: onFinishedTravelTime ?? null },
      }),
    };
  };

  const send = () => {
    if (isSessionTime && !isTime(entered.sessionTime)) return tell('INVALID_SESSION_TIME');
    const isLocked = isTravelLocked(booking);
    if (isTravelTime && !isLocked && !isTime(entered.travelTime))
      return tell('INVALID_TRAVEL_TIME');
    // A comment on a journey that isn't sent would be lost, and called a success.
    if (!isSessionTime && isTravelTime && entered.comment?.trim()) {
      if (isLocked) return tell('CANNOT_SEND_TRAVEL_TIME_MESSAGE');
      if (entered.travelTime === '00:00') return tell('INVALID_TRAVEL_TIME');
    }
    logAction('Submit Session and Travel Time', booking);
    const save = () => saveSessionAndTravelTime(reportOf());
    const isLonger = minutesOf(entered.sessionTime) > (booking.duration ?? 0);
    if (!isSessionTime || !isTranslator || !isLonger) return save();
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

  const title =
    (isSessionTime && isTravelTime && 'SESSION_AND_TRAVEL_TIME') ||
    (isSessionTime && 'EDIT_SESSION') ||
    (isTravelTime && 'TRAVEL_TIME') ||
    undefined;

  return (
    <ReportFrame
      title={title}
      isBusy={isSending || salary.isLoading}
      footer={<FormButtons title="SEND" onPress={send} disabled={isSending} />}
    >
      {isSessionTime && (
        <Section title={get('SESSION_TIME')}>
          <TimeField
            label={get('INTERPRETATION_TIME')}
            value={entered.sessionTime}
            start={clockTime(booking.duration ?? 0)}
            onChange={(time) => change({ sessionTime: time })}
          />
          {will_pay_break && (
            <BreakField
              value={entered.breakTime ?? suggestedBreak(booking)}
              onChange={(breakTime) => change({ breakTime })}
            />
          )}
        </Section>
      )}
      {isTravelTime && (
        <Section title={get('TRAVEL_TIME')}>
          {isTravelLocked(booking) ? (
            <Text style={styles.text}>{get('CANNOT_SEND_TRAVEL_TIME_MESSAGE')}</Text>
          ) : (
            <TravelFields entered={entered} onChange={change} inconvenience={inconvenience} />
          )}
        </Section>
      )}
      <Section title={get('COMMENT')}>
        <CommentField
          label={get('WRITE_COMMENT')}
          value={
            entered.comment ?? ((isTravelTime && firstRecord(booking.travel_time)?.comment) || '')
          }
          onChange={(comment) => change({ comment })}
        />
        {isTravelTime && (
          <Text style={[styles.text, styles.pledge]}>{get('TRAVEL_TIME_EDIT_MESSAGE')}</Text>
        )}
      </Section>
    </ReportFrame>
  );
});

const styles = StyleSheet.create({
  text: { color: theme.colors.dusky },
  pledge: { fontFamily: theme.fonts.bold },
});
