import { useState } from 'react';
import { StyleSheet } from 'react-native';
import {
  createForm,
  FormButtons,
  FormScene,
  Section,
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
import type { Booking } from '@/store/bookings/records';
import { BreakField, suggestedBreak, TimeField, type BreakOption } from './fields';
import { usePaySettings } from './usePaySettings';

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
  /** If the interpreter has ended the session late, asks first whether the time is right. */
  notice?: boolean;
  sessionTimeListener: Listener;
};

/** The time since the planned end of the session: "1 tim 5 min", or "" for less than a minute. */
const delayText = ({ due, duration }: Booking): string => {
  const delay = dayjs().diff(dayjs(due ?? null).add(duration ?? 0, 'minutes'), 'minutes');
  if (!(delay >= 1)) return '';
  const hours = delay >= 60 ? `${Math.floor(delay / 60)} tim ` : '';
  return hours + (delay % 60 ? `${delay % 60} min` : '');
};

export function EditSessionTime({ booking, sessionTime, notice, sessionTimeListener }: Props) {
  const [delay] = useState(() =>
    notice && AppStore.getState().user.isTranslator ? delayText(booking) : '',
  );
  const [isAsking, setAsking] = useState(!!delay);
  const { form } = useDraft(`session ${booking.id}`, () =>
    createForm({
      time: parseSessionTime(sessionTime),
      comment: '',
      chosenBreak: suggestedBreak(booking),
    }),
  );
  const { time, comment, chosenBreak } = useField(form, (fields) => fields);
  const { isLoading, settings, retry } = usePaySettings(booking.id, { withFee: false });
  const isBreakPaid = settings?.will_pay_break === true;

  const submit = () => {
    logAction('Submit Session Time', booking);
    const isBreakUnpaid = settings && !isBreakPaid;
    const breakMinutes = isBreakUnpaid ? null : chosenBreak.value;
    sessionTimeListener(booking, withSeconds(time), comment, breakMinutes);
    Router.pop();
  };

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

const styles = StyleSheet.create({
  text: { color: theme.colors.dusky },
});
