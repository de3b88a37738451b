import { useState } from 'react';
import { Spinner, Text } from '@/components';
import { withoutSeconds } from '@/core/clockTimes';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { perRecord } from './perRecord';
import { QuestionCard, questionStyles } from './QuestionCard';
import { parseSessionTime, withSeconds } from './sessionTimes';
import { TimeField } from './TimeField';

/** The costs are made of a session's time: it is looked at before they are fetched. */
export const EditSessionTimeModal = perRecord(function EditSessionTimeModal({
  booking,
}: {
  booking: Booking;
}) {
  const registered = withoutSeconds(parseSessionTime(booking.session_time));
  const [isEditing, setEditing] = useState(false);
  const [picked, setPicked] = useState('');
  const { getCosting } = useActions(bookings);
  const isBusy = useStore((state) => state.bookings.loading);

  const confirm = () => {
    Router.pop();
    setTimeout(() => getCosting({ booking }), 100);
  };
  const save = () => {
    // Without a choice there is nothing to correct; no time at all would be invoiced.
    if (!picked) return confirm();
    const sessionTime = {
      booking,
      session_time: withSeconds(picked),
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
            {registered}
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
          {registered}
        </Text>
        <TimeField
          label={get('WHAT_IS_CORRECT_TIME')}
          value={picked}
          start={registered}
          onChange={setPicked}
        />
      </QuestionCard>
      <Spinner visible={isBusy} />
    </>
  );
});
