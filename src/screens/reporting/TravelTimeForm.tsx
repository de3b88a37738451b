/*
 * Reports the journey to a booking, or changes a report already made. The state starts from
 * `startOf`, the fields merge their changes into it, and saving checks it against the proposed
 * time before `journeyReport` turns it into what is sent. Salary data loaded alongside decide
 * whether a time at inconvenient hours is offered as well. The mode is fixed by the caller; it
 * settles whether a distance is asked for.
 */
import { useState } from 'react';
import { FormButtons, Text } from '@/components';
import { askFirst } from '@/core/askFirst';
import { minutesOf } from '@/core/clockTimes';
import { Config } from '@/core/config';
import { TravelMode } from '@/core/constants';
import { logAction } from '@/core/logAction';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { bookings } from '@/store/bookings';
import type { Booking, TravelTime } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { CommentField } from './CommentField';
import { DistanceField } from './DistanceField';
import { fieldStyles } from './fieldStyles';
import { inconvenientTime } from './inconvenience';
import {
  homeAddress,
  isCommentMissing,
  journeyReport,
  proposed,
  startOf,
  type Journey,
} from './journeyForm';
import { perRecord } from './perRecord';
import { ReportFrame } from './ReportFrame';
import { Section } from './Section';
import { TimeField } from './TimeField';
import { FEW_MINUTES } from './TravelFields';
import { modeName, type Mode } from './travelModes';
import { useSalary } from './useSalary';

type Props = {
  mode: Mode;
  booking: Booking;
  /** The report that is to be changed. */
  travelTime?: TravelTime;
};

/** The way to a booking, with what the back-end expects it to be. */
export const TravelTimeForm = perRecord(function TravelTimeForm({
  mode,
  booking,
  travelTime: saved,
}: Props) {
  // The initial values are worked out on the first render only, so a render with other props
  // doesn't overwrite what the user has entered.
  const [journey, setJourney] = useState(() => startOf(mode, booking, saved));
  // Merges into the latest state rather than the one of this render, so two changes made before
  // the next render are both kept.
  const change = (changes: Partial<Journey>) => setJourney((held) => ({ ...held, ...changes }));
  const { sendTravelTime, editTravelTime } = useActions(bookings);
  const { isSending, userId } = useStore(({ bookings: { loading }, user }) => ({
    isSending: loading,
    userId: user.userDetails?.id,
  }));
  const { isLoading, setting, inconvenience } = useSalary(booking.id);
  // What the preview holds already is paid without being told.
  const isOffered =
    setting?.travel_setting?.pay_inconvenience_travel_time === true &&
    !!inconvenience &&
    Number(inconvenience.subtotal ?? NaN) === 0;

  // Called directly by `submit` or after the user has confirmed a short time. The inconvenient
  // hours go along only if they were offered; otherwise `journeyReport` gets undefined for them.
  const send = () => {
    const step = saved ? 'Edit' : 'Submit';
    logAction(`${step} Travel Time`, booking);
    // The form doesn't check `userId`, so it must not be used before the user's details are
    // loaded.
    const about = { mode, booking, saved, userId: userId! };
    const report = journeyReport(journey, about, isOffered ? inconvenience : undefined);
    if (saved) editTravelTime(report);
    else sendTravelTime(report);
  };

  // Where no distance is asked for, an older report may have none.
  const isComplete = !!journey.time && (mode !== TravelMode.car || !!journey.distance);

  // The button is disabled while the form is incomplete, so a time is present here, and for a car
  // a distance too.
  const submit = () => {
    // The comment is checked before the short time, so nobody confirms a journey that is then
    // refused.
    if (isCommentMissing(journey, proposed(mode, booking, saved).minutes)) {
      // The attempt ends here, and the entries stay in the form for the user to add the comment.
      setTimeout(() => showAlert(get('APP_NAME'), get('MODE_OF_TRANSPORT_ALERT_COMMENT')), 500);
      return;
    }
    const min = minutesOf(journey.time);
    // With a limit of 3, a journey of 4 minutes is sent at once, while one of 3 has to be
    // confirmed first.
    if (min > FEW_MINUTES) return send();
    askFirst(get('MODE_OF_TRANSPORT_LESS_OR_EQUAL_3MINS', { min }), send);
  };

  // Loading and sending both make the frame busy. The button is disabled by sending or an
  // incomplete form, but not by loading.
  return (
    <ReportFrame
      title="TRAVEL_TIME"
      isBusy={isLoading || isSending}
      footer={<FormButtons title="SAVE" onPress={submit} disabled={isSending || !isComplete} />}
    >
      <Section
        title={Config.TRAVEL_TIME_CHOOSE_TRANSPORT === 'true' ? modeName(mode) : get('TRAVEL_TIME')}
      >
        <TimeField
          label={`${get('TRAVEL_TIME')} (${get('MINUTES')})`}
          value={journey.time}
          onChange={(time) => change({ time })}
        />
        {mode === TravelMode.car && (
          <DistanceField value={journey.distance} onChange={(distance) => change({ distance })} />
        )}
        {isOffered && (
          <TimeField
            label={get('INCONVENIENCE_TRAVEL_TIME')}
            value={journey.inconvenient ?? inconvenientTime(inconvenience)}
            onChange={(inconvenient) => change({ inconvenient })}
          />
        )}
        <CommentField
          label={get('COMMENT')}
          value={journey.comment}
          onChange={(comment) => change({ comment })}
        />
        <Text style={[fieldStyles.hint, { textAlign: 'center' }]}>
          {get('TRAVEL_TIME_FROM_TO', { from: homeAddress(), to: booking.address })}
        </Text>
      </Section>
    </ReportFrame>
  );
});
