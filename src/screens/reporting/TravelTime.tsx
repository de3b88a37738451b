import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  fieldStyles,
  FormButtons,
  FormScene,
  Icon,
  List,
  ListItem,
  Section,
  Text,
  TextField,
} from '@/components';
import { AppStore } from '@/core/appStore';
import { askFirst } from '@/core/askFirst';
import { clockTime, minutesOf } from '@/core/clockTimes';
import { Config } from '@/core/config';
import { TravelMode } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { bookings } from '@/store/bookings';
import type { Assignment, Booking, TravelTime as Report } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { JourneyFields, remountPerBooking } from './fields';
import { FEW_MINUTES } from './SessionAndTravelTime';
import { journeyReport, modeName, travelModes, useSalary, type Journey, type Mode } from './travel';

/** Minutes on foot under which nobody took anything else. */
const NEXT_DOOR = 2;

/** How the interpreter got to a booking, which decides what is proposed in the form after it. */
export const TravelTime = remountPerBooking(function TravelTime({ booking }: { booking: Booking }) {
  const open = (mode: Mode) => {
    CrashReporter.logScreenWithAction(`Open Travel Time Form - Mode: ${mode}`);
    Router.open('travelTimeForm', { mode, booking });
  };
  const passBy = useEffectEvent(() => {
    const walk = booking.assigned_translator?.temp_travel_time_walking;
    if (typeof walk === 'number' && walk < NEXT_DOOR) open(TravelMode.walk);
  });
  useEffect(() => passBy(), []);

  return (
    <FormScene title="TRAVEL_TIME">
      <List headerTitle={get('INDICATE_TRAVEL_TIME')} headerContainerStyle={styles.header}>
        {travelModes.map(({ mode, icon }) => (
          <ListItem
            key={mode}
            title={modeName(mode)}
            onPress={() => open(mode)}
            listItemContainerStyle={styles.row}
            listItemTitleStyle={styles.name}
            renderLeftComponent={() => <Icon name={icon} size={26} color={theme.colors.primary} />}
            renderRightComponent={() => (
              <Icon name="chevron-forward" size={20} color={theme.colors.darkGray} />
            )}
            renderSeparatorComponent={() => <View style={styles.line} />}
          />
        ))}
      </List>
    </FormScene>
  );
});

type Props = {
  mode: Mode;
  booking: Booking;
  /** The report that is to be changed. */
  travelTime?: Report;
};

/** The way to a booking, with what the back-end expects it to be. */
export const TravelTimeForm = remountPerBooking(function TravelTimeForm({
  mode,
  booking,
  travelTime: saved,
}: Props) {
  const [journey, setJourney] = useState(() => startOf(mode, booking, saved));
  const [wasTried, setTried] = useState(false);
  const change = (changes: Partial<Journey>) => setJourney((held) => ({ ...held, ...changes }));
  const { sendTravelTime, editTravelTime } = useActions(bookings);
  const { isSending, userId } = useStore(({ bookings: { loading }, user }) => ({
    isSending: loading,
    userId: user.userDetails?.id,
  }));
  const { isLoading, setting, inconvenience, askAgain } = useSalary(booking.id);
  const isPaid = setting?.travel_setting?.pay_inconvenience_travel_time === true;
  // What the preview holds already is paid without being told.
  const isOffered = isPaid && Number(inconvenience?.subtotal ?? NaN) === 0;
  const offered = isOffered ? inconvenience : undefined;

  const send = () => {
    const step = saved ? 'Edit' : 'Submit';
    logAction(`${step} Travel Time`, booking);
    const report = journeyReport(booking, journey, userId!, saved, offered);
    if (saved) editTravelTime(report);
    else sendTravelTime(report);
  };

  // Where no distance is asked for, an older report may have none.
  const isComplete = mode !== TravelMode.car || !!journey.distance;

  const submit = () => {
    if (!isComplete) return setTried(true);
    if (isCommentMissing(journey, proposed(mode, booking, saved).minutes)) {
      setTimeout(() => showAlert(get('APP_NAME'), get('MODE_OF_TRANSPORT_ALERT_COMMENT')), 500);
      return;
    }
    const min = minutesOf(journey.travelTime);
    if (min > FEW_MINUTES) return send();
    askFirst(get('MODE_OF_TRANSPORT_LESS_OR_EQUAL_3MINS', { min }), send);
  };

  return (
    <FormScene
      title="TRAVEL_TIME"
      isBusy={isLoading}
      isSending={isSending}
      askAgain={askAgain}
      footer={
        <FormButtons title="SAVE" onPress={submit} disabled={isSending} isReady={isComplete} />
      }
    >
      <Section
        title={Config.TRAVEL_TIME_CHOOSE_TRANSPORT === 'true' ? modeName(mode) : get('TRAVEL_TIME')}
      >
        <JourneyFields
          label={`${get('TRAVEL_TIME')} (${get('MINUTES')})`}
          journey={journey}
          inconvenience={offered}
          isDistanceMissing={wasTried && !journey.distance}
          onChange={change}
        />
        <TextField
          multiline
          label={get('COMMENT')}
          value={journey.comment}
          onChangeText={(comment) => change({ comment })}
        />
        <Text style={[fieldStyles.hint, { textAlign: 'center' }]}>
          {get('TRAVEL_TIME_FROM_TO', { from: homeAddress(), to: booking.address })}
        </Text>
      </Section>
    </FormScene>
  );
});

const suggestions = {
  transit: ['temp_travel_time_public', 'temp_travel_distance_public'],
  driving: ['temp_travel_time_car', 'temp_travel_distance_car'],
  bicycling: ['temp_travel_time_bicycling', 'temp_travel_distance_bicycling'],
  walking: ['temp_travel_time_walking', 'temp_travel_distance_walking'],
} as const satisfies Record<Mode, readonly (keyof Assignment)[]>;

/** Minutes and kilometres to begin with: what was reported, or else what the back-end reckons. */
const proposed = (mode: Mode, { assigned_translator }: Booking, saved?: Report) => {
  if (saved)
    return { minutes: Number(saved.travel_time ?? 0), distance: saved.travel_distance ?? '' };
  const [time, distance] = suggestions[mode];
  return {
    minutes: Number(assigned_translator?.[time] ?? 0),
    distance: assigned_translator?.[distance] ?? 0,
  };
};

export const startOf = (mode: Mode, booking: Booking, saved?: Report): Journey => {
  const { minutes, distance } = proposed(mode, booking, saved);
  return {
    mode,
    travelTime: clockTime(minutes),
    distance: String(distance),
    comment: saved?.comment ?? '',
  };
};

/** A journey that took half as long again as expected wants a word of explanation. */
export const isCommentMissing = ({ travelTime, comment }: Journey, expected: number) =>
  expected > 0 && minutesOf(travelTime) > 1.5 * expected && !comment?.trim();

/** Where the user's ways begin. */
const homeAddress = (): string => {
  const { isTranslator, userDetails } = AppStore.getState().user;
  const own = isTranslator ? userDetails?.translator_data : userDetails?.customer_data;
  return own?.address || '';
};

const styles = StyleSheet.create({
  header: { borderRadius: 10 },
  row: { minHeight: 60 },
  name: { color: theme.colors.dusky },
  line: { height: StyleSheet.hairlineWidth, backgroundColor: theme.colors.gray },
});
