import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { FormButtons, Text } from '@/components';
import { AppStore } from '@/core/appStore';
import { withoutSeconds } from '@/core/clockTimes';
import { dayjs } from '@/core/dates';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { BreakField, type BreakOption } from './BreakField';
import { CommentField } from './CommentField';
import { perRecord } from './perRecord';
import { ReportFrame } from './ReportFrame';
import { Section } from './Section';
import { parseSessionTime, withSeconds } from './sessionTimes';
import { suggestedBreak } from './suggestedBreak';
import { TimeField } from './TimeField';
import { useSalary } from './useSalary';

type Listener = (
  booking: Booking,
  sessionTime: string,
  comment: string,
  breakMinutes: BreakOption['value'] | null,
) => void;

type Props = {
  booking: Booking;
  /** Hours, minutes and seconds. */
  sessionTime: string;
  /** Asks an interpreter who ended the session late whether that is right. */
  notice?: boolean;
  sessionTimeListener: Listener;
};

/** How long after the booked end it is now; nothing within the first minute. */
const lateness = ({ due, duration }: Booking): string => {
  const late = dayjs().diff(dayjs(due ?? null).add(duration ?? 0, 'minutes'), 'minutes');
  if (!(late >= 1)) return '';
  const hours = late >= 60 ? `${Math.floor(late / 60)} tim ` : '';
  return hours + (late % 60 ? `${late % 60} min` : '');
};

/** Lets the time of a session be confirmed or put right, for whoever opened it. */
export const EditSessionTime = perRecord(function EditSessionTime({
  booking,
  sessionTime,
  notice,
  sessionTimeListener,
}: Props) {
  const [late] = useState(() =>
    notice && AppStore.getState().user.isTranslator ? lateness(booking) : '',
  );
  const [isAsking, setAsking] = useState(!!late);
  const [time, setTime] = useState(() => parseSessionTime(sessionTime));
  const [comment, setComment] = useState('');
  const [chosenBreak, setBreak] = useState(() => suggestedBreak(booking));
  const { isLoading, setting } = useSalary(booking.id, { withTravel: false });
  const isBreakPaid = setting?.will_pay_break === true;

  const submit = () => {
    logAction('Submit Session Time', booking);
    const isBreakKnown = isBreakPaid || !setting;
    const minutes = isBreakKnown ? chosenBreak.value : null;
    sessionTimeListener(booking, withSeconds(time), comment, minutes);
    Router.pop();
  };

  return (
    <ReportFrame
      title={`${get('BOOKING_ID')}: ${booking.id}`}
      isTitleTranslationCode={false}
      isBusy={isLoading}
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
          <Text style={styles.text}>{get('SESSION_TIME_INTERPRETER_CONFIRM', { diff: late })}</Text>
        </Section>
      ) : (
        <Section title={get('IS_THIS_CORRECT')}>
          <TimeField
            label={get('INTERPRETATION_TIME')}
            value={withoutSeconds(time)}
            onChange={setTime}
          />
          {isBreakPaid && <BreakField value={chosenBreak} onChange={setBreak} />}
          <CommentField label={get('ENTER_COMMENT')} value={comment} onChange={setComment} />
        </Section>
      )}
    </ReportFrame>
  );
});

const styles = StyleSheet.create({ text: { color: theme.colors.dusky } });
