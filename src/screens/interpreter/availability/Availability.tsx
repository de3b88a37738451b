/*
 * Lets the interpreter choose an end time and sends the time left until then as the duration of
 * the availability. The proposed end moves along with the clock until `pick` fixes a concrete
 * moment, and `confirm` converts that moment into a duration, checks it and sends it. After a
 * failed request the dialog stays open for another attempt. Leaving without a stored availability
 * is reported by the cleanup on unmount, so the buttons, Escape and the back key only need to
 * close the scene.
 */
import { useEffect, useEffectEvent, useRef, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  Button,
  DatePicker,
  Icon,
  LightBoxModal,
  PressArea,
  Spinner,
  Text,
  useBackKey,
  type DatePickerHandle,
} from '@/components';
import { dayjs, timeUntil, type Dayjs } from '@/core/dates';
import { allowLineBreaks } from '@/core/lineBreaks';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { useActions, useStore } from '@/store/kit/useStore';
import { user as userModule } from '@/store/user';

type Props = {
  /**
   * Called once the availability is stored, just before the dialog closes.
   */
  onFinished: () => void;
  /**
   * Called when the dialog is unmounted and nothing has been stored.
   */
  onCancelled: () => void;
};

/**
 * Closes the scene by its name, not whichever is on top: a message about a failed first attempt
 * may still be there.
 */
const close = () => Router.close('availability');

const SECOND = 1000;
const MINUTE = 60 * SECOND;

/**
 * Adds real milliseconds and only then formats the time, so the proposal matches the "01:00" that
 * is sent. At 01:30, before the clock jumps from 02:00 to 03:00, it gives 03:30.
 */
const inAnHour = () => dayjs(Date.now() + 60 * MINUTE).format('HH:mm');

/** Asks until when the agency can assign immediate bookings without asking the interpreter. */
export function Availability({ onFinished, onCancelled }: Props) {
  const isLoading = useStore(({ user }) => user.loading);
  const { setAvailability } = useActions(userModule);
  const [untilTime, setUntilTime] = useState(inAnHour);
  // Undefined as long as the user hasn't picked a time. It holds a full moment because "HH:mm"
  // doesn't tell today from tomorrow.
  const [until, setUntil] = useState<Dayjs>();
  const picker = useRef<DatePickerHandle>(null);
  // A ref, because the cleanup on unmount must see the new value at once, without another render.
  const isStored = useRef(false);
  // An effect event sees the latest `onCancelled`, although the effect that uses it runs only on
  // mount.
  const cancel = useEffectEvent(() => {
    if (!isStored.current) onCancelled();
  });
  // The effect does nothing on mount; only its cleanup matters. An empty dependency list keeps
  // that cleanup from running at each render.
  useEffect(() => () => cancel(), []);
  useBackKey(close);

  // Until the user picks a time, the end is in one hour: update it as the clock moves on.
  useEffect(() => {
    // A picked time must not be overwritten by the clock, so the timer ends with the first choice.
    // Checking each second makes the proposal follow a new minute quickly, and setting an
    // unchanged text causes no update on screen.
    if (until) return;
    const timer = setInterval(() => setUntilTime(inAnHour()), SECOND);
    return () => clearInterval(timer);
  }, [until]);

  // The day is settled at the time of picking. If the chosen end passes while the dialog is open,
  // it therefore stays in the past and is rejected, instead of turning into the same time
  // tomorrow.
  const pick = (time: string) => {
    setUntilTime(time);
    setUntil(nextAt(time));
  };
  const confirm = () => {
    // The availability starts when the request is sent: calculate its duration only now.
    const availableHours = until ? hoursUntil(until) : '01:00';
    if (!isAllowedDuration(availableHours))
      return showAlert(
        get('APP_NAME'),
        get('PLS_ENTER_THE_RANGE', { maxHours: maxAvailableHours }),
      );
    setAvailability({
      availability: { available: true, available_for_hours: availableHours },
      // `isStored` must be set before the scene closes, or the unmounting would call `onCancelled`
      // after a successful save.
      onFinished() {
        isStored.current = true;
        onFinished();
        close();
      },
    });
  };

  // The date picker shows no text of its own: pressing the large digits opens it through the
  // `picker` ref.
  return (
    <LightBoxModal onEscape={close}>
      <ScrollView contentContainerStyle={styles.page}>
        <View style={styles.card}>
          <Text role="heading" tag="h2" style={styles.title}>
            {allowLineBreaks(get('HOW_LONG_ARE_YOU_AVAILABLE'))}
          </Text>
          <Text tag="h5" style={styles.limit}>
            {get('MAX_4_AND_8')}
          </Text>
          <Text tag="h5" style={styles.label}>
            {get('UNTIL_TIME')}
          </Text>
          <PressArea
            accessibilityLabel={`${get('UNTIL_TIME')} ${untilTime}`}
            onPress={() => picker.current?.onPressDate()}
            style={styles.time}
          >
            <TimeDigits time={untilTime} />
          </PressArea>
          <View style={styles.consent}>
            <Icon name="information-circle" size={moderateScale(20)} color={theme.textColor.gray} />
            <Text style={styles.notes}>{get('AVAILABLE_NOTES')}</Text>
          </View>
          <View style={styles.buttons}>
            <Button
              round
              title={get('CONFIRM')}
              color="primary"
              textColor="light"
              disabled={isLoading}
              onPress={confirm}
            />
            <Button round outline title={get('CANCEL')} color="primary" onPress={close} />
          </View>
        </View>
      </ScrollView>
      <DatePicker
        hideText
        mode="time"
        format="HH:mm"
        locale="sv"
        date={untilTime}
        onDateChange={pick}
        onRef={(field) => {
          picker.current = field;
        }}
      />
      <Spinner visible={isLoading} />
    </LightBoxModal>
  );
}

/**
 * Draws "15:20" as five cells, the digits in boxes and the colon without one. The position serves
 * as the key because the same digit can occur twice.
 */
const TimeDigits = ({ time }: { time: string }) => (
  <View style={styles.row}>
    {[...time].map((character, index) => (
      // oxlint-disable-next-line react/no-array-index-key
      <View key={index} style={character !== ':' && styles.box}>
        <Text tag="h1" style={character === ':' ? styles.colon : styles.digit}>
          {character}
        </Text>
      </View>
    ))}
  </View>
);

/**
 * In hours and inclusive, so "24:0" is still allowed. The error message shows this number too.
 */
const maxAvailableHours = 24;

/** The text `PLS_ENTER_THE_RANGE` contains this limit: change both together. */
const minAvailableHours = 0.1;

/** The next moment at which the clock shows this time: today or tomorrow. */
export function nextAt(time: string): Dayjs {
  // Without the seconds, the current minute still counts as today: at 14:20:40, "14:20" gives
  // today's 14:20, while "14:19" gives tomorrow's.
  const now = dayjs().startOf('minute');
  const [hour, minute] = time.split(':').map(Number);
  const today = now.hour(hour).minute(minute);
  // Adding a calendar day keeps the clock time when summer time begins or ends, where adding 24
  // hours would shift it.
  return today.isBefore(now) ? today.add(1, 'day') : today;
}

/** The time left as "hours:minutes", or "0:0" for a moment in the past. */
export function hoursUntil(moment: Dayjs): string {
  // Rounds up, so that seconds already gone don't shorten the choice: at 14:20:40, 15:20 is 59
  // minutes and 20 seconds away and gives 60 minutes, or "1:0". The parts aren't padded with
  // zeros.
  const minutes = Math.max(0, Math.ceil(timeUntil(moment) / MINUTE));
  return `${Math.floor(minutes / 60)}:${minutes % 60}`;
}

/**
 * Compares in hours: "0:6" is exactly 0.1 and passes, while "0:5" is about 0.083 and fails.
 */
export function isAllowedDuration(duration: string): boolean {
  const [hours, minutes] = duration.split(':').map(Number);
  const length = hours + minutes / 60;
  return length >= minAvailableHours && length <= maxAvailableHours;
}

const styles = StyleSheet.create({
  page: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', paddingVertical: 24 },
  card: {
    width: '90%',
    maxWidth: 480,
    alignItems: 'center',
    padding: 20,
    gap: 12,
    borderRadius: 14,
    backgroundColor: theme.colors.white,
  },
  title: { textAlign: 'center', color: theme.colors.primary, fontFamily: theme.fonts.bold },
  limit: { textAlign: 'center', color: theme.textColor.dark, fontFamily: theme.fonts.bold },
  label: { marginTop: 8, textAlign: 'center', color: theme.textColor.dark },
  time: { padding: 6, borderRadius: 10 },
  consent: { flexDirection: 'row', marginTop: 8, gap: 10 },
  notes: { flex: 1, color: theme.textColor.dark },
  buttons: { width: '50%', minWidth: 170, marginTop: 8, gap: 4 },
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 6 },
  box: {
    minWidth: 42,
    paddingVertical: 8,
    paddingHorizontal: 10,
    alignItems: 'center',
    borderWidth: 1,
    borderRadius: 8,
    borderColor: theme.borderColors.medium,
  },
  digit: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  colon: { color: theme.colors.primary, fontFamily: theme.fonts.bold },
});
