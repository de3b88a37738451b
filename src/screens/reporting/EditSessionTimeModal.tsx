import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { DialogCard, LoadFailure, Spinner, Text } from '@/components';
import { parseSessionTime, withoutSeconds, withSeconds } from '@/core/clockTimes';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { useFullBooking } from '@/screens/bookings/useFullBooking';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { TimeField } from './fields';
import { QuestionCard, questionStyles } from './QuestionCard';

/**
 * Asks the user to check the session time, and then loads the invoice, which depends on this time.
 */
export function EditSessionTimeModal({ booking: latest }: { booking: Booking }) {
  const [listed] = useState(latest);
  const { booking, failure, reload } = useFullBooking(listed);
  // If saving fails, the scene gets the current booking as a new `latest`.
  if (booking) return <CheckSessionTime booking={latest === listed ? booking : latest} />;
  return (
    <DialogCard onLeave={Router.pop} style={styles.waiting}>
      <LoadFailure reason={failure} onRetry={reload} />
      <Spinner visible={failure === undefined} />
    </DialogCard>
  );
}

function CheckSessionTime({ booking }: { booking: Booking }) {
  const registeredTime = withoutSeconds(parseSessionTime(booking.session_time));
  const [isEditing, setEditing] = useState(false);
  const [correctedTime, setCorrectedTime] = useState('');
  const { getCosting } = useActions(bookings);
  const isBusy = useStore((state) => state.bookings.loading);

  const confirm = () => {
    Router.pop();
    setTimeout(() => getCosting({ booking, isTimeAgreed: true }), 100);
  };
  const save = () => {
    // `correctedTime` is empty if the user hasn't changed the time. Then only confirm the saved
    // time: sending an empty one would set the invoice to zero.
    if (!correctedTime) return confirm();
    const sessionTime = {
      booking,
      session_time: withSeconds(correctedTime),
      comment: '',
      bookingId: booking.id,
      break_minutes: booking.break_minutes ?? 0,
    };
    getCosting({ booking, sessionTime });
  };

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
            {registeredTime}
          </Text>
        </Text>
        <Text style={questionStyles.text}>{get('IS_THIS_CORRECT')}</Text>
      </QuestionCard>
    );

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
          {registeredTime}
        </Text>
        <TimeField
          label={get('WHAT_IS_CORRECT_TIME')}
          value={correctedTime}
          initialTime={registeredTime}
          onChange={setCorrectedTime}
        />
      </QuestionCard>
      <Spinner visible={isBusy} />
    </>
  );
}

const styles = StyleSheet.create({
  waiting: { minHeight: 200 },
});
