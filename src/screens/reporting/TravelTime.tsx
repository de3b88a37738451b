/*
 * Lets an interpreter pick a mode of transport and then report the journey made with it. The first
 * screen lists the modes and opens the form for the one pressed, or at once for a very short walk.
 * The form starts from the saved report or else from the booking's estimates, and keeps its values
 * in a draft. On saving, it checks the distance, the comment and a doubtfully short time in that
 * order, then sends a new report or an edit through the bookings store.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  createForm,
  fieldStyles,
  FormButtons,
  FormScene,
  Icon,
  List,
  ListItem,
  Section,
  Text,
  TextField,
  useDraft,
  useField,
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
import { JourneyFields } from './fields';
import {
  journeyReport,
  modeName,
  SUSPICIOUS_MINUTES,
  travelModes,
  type Journey,
  type Mode,
} from './travel';
import { usePaySettings } from './usePaySettings';

/** Walking is chosen automatically if it takes fewer minutes than this. */
const NEARBY_MINUTES = 2;

export function TravelTime({ booking }: { booking: Booking }) {
  const open = (mode: Mode) => {
    CrashReporter.logScreenWithAction(`Open Travel Time Form - Mode: ${mode}`);
    Router.open('travelTimeForm', { mode, booking });
  };
  // The type check keeps a missing estimate from counting as a short walk. With a limit of 2,
  // estimates of 0 and 1 minutes open the form, and 2 leaves the choice to the user.
  const skipIfNearby = useEffectEvent(() => {
    const walk = booking.assigned_translator?.temp_travel_time_walking;
    if (typeof walk === 'number' && walk < NEARBY_MINUTES) open(TravelMode.walk);
  });
  // Runs once after mounting, so a later render of the list doesn't open the walking form again.
  useEffect(() => skipIfNearby(), []);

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
}

type Props = {
  mode: Mode;
  booking: Booking;
  /** The saved report to change. Without it, a new one is sent. */
  travelTime?: Report;
};

export function TravelTimeForm({ mode, booking, travelTime: saved }: Props) {
  // The key holds both booking and mode, so figures entered for a car don't turn up in the form
  // for public transport of the same booking.
  const { form } = useDraft(`journey ${booking.id} ${mode}`, () =>
    createForm(initialJourney(mode, booking, saved)),
  );
  const journey = useField(form, (fields) => fields);
  const { set: update } = form;
  // Set by the first attempt to save without a distance, so an untouched form shows no error. It
  // is never reset, but the mark goes away as soon as a distance is entered, because both
  // conditions must hold.
  const [showsMissing, setShowsMissing] = useState(false);
  const { sendTravelTime, editTravelTime } = useActions(bookings);
  const { isSending, userId } = useStore(({ bookings: { loading }, user }) => ({
    isSending: loading,
    userId: user.userDetails?.id,
  }));
  const { isLoading, settings, inconvenienceFee, retry } = usePaySettings(booking.id);
  const isFeePaid = settings?.travel_setting?.pay_inconvenience_travel_time === true;
  // A subtotal of 0 means that the interpreter hasn't reported this fee yet.
  const isFeeOpen = isFeePaid && Number(inconvenienceFee?.subtotal ?? NaN) === 0;
  // A missing or null subtotal becomes NaN, which never equals 0; `Number(null)` alone would give
  // 0 and open the fee. The field and the report share this value, so a fee that isn't shown isn't
  // sent either.
  const openFee = isFeeOpen ? inconvenienceFee : undefined;

  const send = () => {
    logAction(`${saved ? 'Edit' : 'Submit'} Travel Time`, booking);
    // `userId` is asserted, not checked: the form relies on a user being signed in.
    const context = { booking, userId: userId!, saved, inconvenienceFee: openFee };
    const report = journeyReport(journey, context);
    if (saved) editTravelTime(report);
    else sendTravelTime(report);
  };

  // Tests the text, not the number: "0" counts as entered.
  const isDistanceMissing = mode === TravelMode.car && !journey.distance;

  // A missing distance doesn't disable the button, so it has to be caught here. Each check ends
  // the attempt, and the question about a short time comes last because its answer leads directly
  // to `send`.
  const submit = () => {
    if (isDistanceMissing) return setShowsMissing(true);
    // For an edit, the expected time is the saved one: after 20 saved minutes, anything above 30
    // needs a comment.
    if (isCommentMissing(journey, suggestion(mode, booking, saved).minutes)) {
      setTimeout(() => showAlert(get('APP_NAME'), get('MODE_OF_TRANSPORT_ALERT_COMMENT')), 500);
      return;
    }
    const min = minutesOf(journey.travelTime);
    // Longer journeys go out directly. Shorter ones, including the limit itself, are sent only
    // after the user confirms.
    if (min > SUSPICIOUS_MINUTES) return send();
    askFirst(get('MODE_OF_TRANSPORT_LESS_OR_EQUAL_3MINS', { min }), send);
  };

  return (
    <FormScene
      title="TRAVEL_TIME"
      isBusy={isLoading}
      isSending={isSending}
      onRetry={retry}
      footer={
        <FormButtons
          title="SAVE"
          onPress={submit}
          disabled={isSending}
          isReady={!isDistanceMissing}
        />
      }
    >
      <Section
        title={Config.TRAVEL_TIME_CHOOSE_TRANSPORT === 'true' ? modeName(mode) : get('TRAVEL_TIME')}
      >
        <JourneyFields
          label={`${get('TRAVEL_TIME')} (${get('MINUTES')})`}
          journey={journey}
          inconvenienceFee={openFee}
          isDistanceMissing={showsMissing && isDistanceMissing}
          onChange={update}
        />
        <TextField
          multiline
          label={get('COMMENT')}
          value={journey.comment}
          onChangeText={(comment) => update({ comment })}
        />
        <Text style={[fieldStyles.hint, { textAlign: 'center' }]}>
          {get('TRAVEL_TIME_FROM_TO', { from: homeAddress(), to: booking.address })}
        </Text>
      </Section>
    </FormScene>
  );
}

/**
 * Names the assignment's time and distance fields for each mode, time first, since `suggestion`
 * takes them by position. `satisfies` makes a new mode without an entry, or a misspelt field, a
 * type error.
 */
const estimateFields = {
  transit: ['temp_travel_time_public', 'temp_travel_distance_public'],
  driving: ['temp_travel_time_car', 'temp_travel_distance_car'],
  bicycling: ['temp_travel_time_bicycling', 'temp_travel_distance_bicycling'],
  walking: ['temp_travel_time_walking', 'temp_travel_distance_walking'],
} as const satisfies Record<Mode, readonly (keyof Assignment)[]>;

/**
 * What the journey is expected to be. It supplies the form's starting values and also the time
 * that `isCommentMissing` compares with, so a change here affects both.
 */
const suggestion = (mode: Mode, { assigned_translator }: Booking, saved?: Report) => {
  // A saved report wins over the estimates, so editing starts from what was reported before.
  if (saved)
    return { minutes: Number(saved.travel_time ?? 0), distance: saved.travel_distance ?? '' };
  const [time, distance] = estimateFields[mode];
  return {
    minutes: Number(assigned_translator?.[time] ?? 0),
    distance: assigned_translator?.[distance] ?? 0,
  };
};

/**
 * Turns the numbers into the text that the fields edit: 40 minutes and a distance of 8 become
 * "00:40" and "8".
 */
export const initialJourney = (mode: Mode, booking: Booking, saved?: Report): Journey => {
  const { minutes, distance } = suggestion(mode, booking, saved);
  return {
    mode,
    travelTime: clockTime(minutes),
    distance: String(distance),
    comment: saved?.comment ?? '',
  };
};

/** A journey that took over 50 % longer than expected needs a comment. */
export const isCommentMissing = ({ travelTime, comment }: Journey, expected: number) =>
  expected > 0 && minutesOf(travelTime) > 1.5 * expected && !comment?.trim();

/**
 * Reads the store once per call without subscribing, so a changed address appears at the next
 * render. Interpreters and customers keep theirs in different records.
 */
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
