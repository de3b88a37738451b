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
import { inAnyLines } from '@/core/appHelpers';
import { dayjs, type Dayjs } from '@/core/dates';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { useActions, useStore } from '@/store/kit/useStore';
import { user as userModule } from '@/store/user';

type Props = {
  /** It is stored, and the profile says so. */
  onFinished: () => void;
  /** It was left otherwise, whatever closed it. */
  onCancelled: () => void;
};

const close = () => Router.close('availability');

const inAnHour = () => dayjs().add(1, 'hour').format('HH:mm');

const SECOND = 1000;
const MINUTE = 60 * SECOND;

/** Asks an interpreter until when immediate bookings may be given to them without a question. */
export function Availability({ onFinished, onCancelled }: Props) {
  const isLoading = useStore(({ user }) => user.loading);
  const { setAvailability } = useActions(userModule);
  const [untilTime, setUntilTime] = useState(inAnHour);
  const [until, setUntil] = useState<Dayjs>();
  const picker = useRef<DatePickerHandle>(null);
  const isStored = useRef(false);
  const leave = useEffectEvent(() => {
    if (!isStored.current) onCancelled();
  });
  useEffect(() => () => leave(), []);
  useBackKey(close);

  // An hour is sent where nobody picks a time: it has to end when the box says, however long they read.
  useEffect(() => {
    if (until) return;
    const timer = setInterval(() => setUntilTime(inAnHour()), SECOND);
    return () => clearInterval(timer);
  }, [until]);

  const pick = (time: string) => {
    setUntilTime(time);
    setUntil(nextAt(time));
  };
  const confirm = () => {
    // Counted now: who reads the notes first would be available for longer than they said.
    const availableHours = until ? hoursUntil(until) : '01:00';
    if (!isAllowedDuration(availableHours))
      return showAlert(
        get('APP_NAME'),
        get('PLS_ENTER_THE_RANGE', { maxHours: maxAvailableHours }),
      );
    setAvailability({
      availability: { available: true, available_for_hours: availableHours },
      onFinished() {
        isStored.current = true;
        onFinished();
        close();
      },
    });
  };

  return (
    <LightBoxModal onEscape={close}>
      <ScrollView contentContainerStyle={styles.page}>
        <View style={styles.card}>
          <Text role="heading" tag="h2" style={styles.title}>
            {inAnyLines(get('HOW_LONG_ARE_YOU_AVAILABLE'))}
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

/** A time of day in large digits. */
const TimeDigits = ({ time }: { time: string }) => (
  <View style={styles.row}>
    {[...time].map((sign, place) => (
      // oxlint-disable-next-line react/no-array-index-key
      <View key={place} style={sign !== ':' && styles.box}>
        <Text tag="h1" style={sign === ':' ? styles.colon : styles.digit}>
          {sign}
        </Text>
      </View>
    ))}
  </View>
);

/** The longest time for which an interpreter can be available, in hours. */
const maxAvailableHours = 24;

/** The shortest: the message to who chooses less names it. */
const minAvailableHours = 0.1;

/** That time of day, today or else tomorrow. */
export function nextAt(time: string): Dayjs {
  const now = dayjs().startOf('minute');
  const [hour, minute] = time.split(':').map(Number);
  const today = now.hour(hour).minute(minute);
  return today.isBefore(now) ? today.add(1, 'day') : today;
}

/** As "hours:minutes"; none are left of what has passed. */
export function hoursUntil(moment: Dayjs): string {
  // As time passes, not as a clock shows it: in some nights that is put forward or back.
  const minutes = Math.max(0, Math.ceil((moment.toDate().getTime() - Date.now()) / MINUTE));
  return `${Math.floor(minutes / 60)}:${minutes % 60}`;
}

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
