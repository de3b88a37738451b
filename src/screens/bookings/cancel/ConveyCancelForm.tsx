import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  Button,
  DatePicker,
  Icon,
  ListItem,
  Text,
  TextInput,
  type DatePickerHandle,
} from '@/components';
import { askFirst } from '@/core/askFirst';
import { withoutSeconds } from '@/core/clockTimes';
import { BookingType } from '@/core/constants';
import { dayjs } from '@/core/dates';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { bookings } from '@/store/bookings';
import type { ConveyOrder } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { stepStyles, useCancelled } from './steps';

type Props = {
  onPressBack: () => void;
  /** The last field has the keyboard, which may cover it. */
  onTypeLast: () => void;
};

const LONGEST_MESSAGE = 500;
const LONGEST_INSTRUCTIONS = 300;
/** Minutes. What is due sooner becomes an immediate booking by phone. */
const SOON = 5;

const deadlineNow = () => ({
  date: dayjs().format('YYYY-MM-DD'),
  time: dayjs().format('HH:mm:ss'),
});

/** Orders that an interpreter phones somebody and passes on a message, in place of the booking. */
export function ConveyCancelForm({ onPressBack, onTypeLast }: Props) {
  const { selected, details } = useCancelled();
  const booking = details ?? selected;
  const isBusy = useStore(({ bookings: { isConveyBookingLoading } }) => isConveyBookingLoading);
  const { cancelBookingAndCreateConvey } = useActions(bookings);
  const [opened] = useState(deadlineNow);
  const [form, setForm] = useState<Message>({
    ...opened,
    message: '',
    instructions: '',
    phone: '',
  });
  const [errors, setErrors] = useState({ message: '', phone: '' });

  const write = (field: keyof Message) => (text: string) => {
    setForm((before) => ({ ...before, [field]: text }));
    if (field in errors) setErrors((before) => ({ ...before, [field]: '' }));
  };

  /** Nobody is too late for a deadline that they left alone: writing takes longer than a minute. */
  const keepUp = () => {
    const isChosen = form.date !== opened.date || form.time !== opened.time;
    return isChosen || leadOf(form) >= 0 ? form : { ...form, ...deadlineNow() };
  };

  const send = (message: Message) => {
    if (booking && selected)
      cancelBookingAndCreateConvey({
        newBooking: { data: messageInstead(booking, message) },
        currentBooking: selected,
      });
  };

  const submit = () => {
    const missing = {
      message: form.message ? '' : 'Please enter some message',
      phone: form.phone ? '' : 'Please add phone number',
    };
    setErrors(missing);
    if (missing.message || missing.phone) return;
    const message = keepUp();
    const lead = leadOf(message);
    if (lead < 0) showAlert(get('DUE_DATE_IS_IN_PAST'), '');
    else if (lead >= SOON) send(message);
    else
      askFirst(get('YOUR_BOOKING_WILL_BE_CHANGED_TO_PHONE_BOOKING_WARNING'), () => send(message), {
        title: get('YOUR_BOOKING_WILL_BE_CHANGED_TO_PHONE_BOOKING'),
        isDestructive: true,
      });
  };

  return (
    <View style={stepStyles.step}>
      <Text tag="h2" role="heading" style={stepStyles.title}>
        {get('BOOK_A_SERVICE_TO_CONVEY_PERSONAL_MESSAGE')}
      </Text>
      <View style={stepStyles.divider} />
      <LongText
        required
        label="MESSAGE_TO_CONVEY"
        value={form.message}
        longest={LONGEST_MESSAGE}
        hint={get('YOUR_ABOVE_MESSAGE_WILL_BE_DELIVERED_IN', { language: booking?.language_name })}
        errorMessage={errors.message}
        onChangeText={write('message')}
      />
      <LongText
        label="KEY_INSTRUCTIONS"
        value={form.instructions}
        longest={LONGEST_INSTRUCTIONS}
        onChangeText={write('instructions')}
      />
      <View>
        <Heading>{get('DEADLINE_TO_DELIVER_MESSAGE')}</Heading>
        <DeadlineRow mode="date" value={form.date} onChange={write('date')} />
        <DeadlineRow
          mode="time"
          value={withoutSeconds(form.time)}
          onChange={(time) => write('time')(`${time}:00`)}
        />
      </View>
      <View>
        <Heading isRequired>{get('PHONE_NUMBER_TO_RECIPIENT')}</Heading>
        <View style={styles.phone}>
          <Icon name="call-outline" size={moderateScale(20)} color={theme.colors.primary} />
          <View style={styles.grow}>
            <TextInput
              type="placeholder"
              label={get('PHONE_NUMBER_TO_RECIPIENT')}
              placeholderText="Phone number"
              backgroundColor="white"
              value={form.phone}
              onChangeText={write('phone')}
              onFocus={onTypeLast}
              errorMessage={errors.phone}
            />
          </View>
        </View>
      </View>
      <View style={stepStyles.sideBySide}>
        <Button
          noMargin
          round
          outline
          title={get('BACK')}
          color="primary"
          disabled={isBusy}
          onPress={onPressBack}
          containerStyle={styles.back}
        />
        <Button
          noMargin
          round
          title={get('CONVEY_MY_MESSAGE')}
          color="primary"
          textColor="light"
          disabled={isBusy}
          onPress={submit}
          containerStyle={styles.send}
        />
      </View>
    </View>
  );
}

type HeadingProps = { isRequired?: boolean; children: string };

const Heading = ({ isRequired, children }: HeadingProps) => (
  <Text tag="h3" role="heading" style={styles.heading}>
    {children}
    {isRequired && <Text tag="h3" style={styles.mark}>{` *`}</Text>}
  </Text>
);

type LongTextProps = {
  /** The field's key; that of its placeholder follows from it. */
  label: string;
  value: string;
  longest: number;
  required?: boolean;
  hint?: string;
  errorMessage?: string;
  onChangeText: (text: string) => void;
};

/** A text of several lines, with how much more of it there can be. */
const LongText = ({ label, value, longest, hint = '', ...others }: LongTextProps) => {
  const left = longest - value.length;
  return (
    <View>
      <TextInput
        multiline
        label={get(label)}
        placeholderText={get(`${label}_PLACEHOLDER`)}
        backgroundColor="white"
        borderColor={left > 0 ? 'bluishGray' : 'red'}
        maxLength={longest}
        value={value}
        {...others}
      />
      <View style={styles.under}>
        <Text tag="h5" style={styles.hint}>
          {hint}
        </Text>
        <Text tag="h5" style={left > 0 ? styles.left : styles.none}>
          {`Character limit : ${left}`}
        </Text>
      </View>
    </View>
  );
};

type DeadlineRowProps = { mode: 'date' | 'time'; value: string; onChange: (text: string) => void };

/** The day or the time by which a message has to have arrived. */
const DeadlineRow = ({ mode, value, onChange }: DeadlineRowProps) => {
  const picker = useRef<DatePickerHandle>(null);
  const title = get(mode === 'date' ? 'DATE' : 'TIME');
  return (
    <ListItem
      accessibilityLabel={`${title}, ${value}`}
      renderTitleComponent={() => (
        <Text style={styles.label}>
          {title}
          <Text style={styles.mark}>{` *`}</Text>
        </Text>
      )}
      renderLeftComponent={() => (
        <Icon
          name={mode === 'date' ? 'calendar-outline' : 'time-outline'}
          size={moderateScale(20)}
          color={theme.colors.primary}
        />
      )}
      renderRightComponent={() => (
        <DatePicker
          mode={mode}
          date={value}
          minimumDate={mode === 'date' ? new Date() : undefined}
          onDateChange={onChange}
          onRef={(handle) => void (picker.current = handle)}
        />
      )}
      onPress={() => picker.current?.onPressDate()}
      listItemContainerStyle={styles.moment}
    />
  );
};

type Message = {
  /** Until when it has to have arrived: "YYYY-MM-DD" and "HH:mm:ss". */
  date: string;
  time: string;
  message: string;
  instructions: string;
  phone: string;
};

/** Whole minutes that are left. */
export const leadOf = ({ date, time }: Message) =>
  dayjs(`${date} ${withoutSeconds(time)}`).diff(dayjs().startOf('minute'), 'minutes');

const named = ['booker_name', 'staff_name', 'staff_phone', 'reference'] as const;

/** The order of a message that takes the place of a booking, for the same people. */
export function messageInstead(booking: Booking, form: Message): ConveyOrder {
  const { from_language_id, language_name, notification_types, convey } = booking;
  const files = convey?.files ?? [];
  return {
    date: form.date,
    time: form.time,
    from_language_id: from_language_id!,
    lanuage: { id: from_language_id!, name: language_name ?? '' },
    type: BookingType.convey,
    duration: 30,
    is_immediate: 0,
    ...Object.fromEntries(named.flatMap((name) => (booking[name] ? [[name, booking[name]]] : []))),
    convey_files: files,
    message_files: files,
    ...(notification_types?.length && { notification_types }),
    gender: '',
    translator_levels: [],
    convey: {
      message: form.message,
      phone: form.phone,
      ...(form.instructions && { additional_info: form.instructions }),
      ...(convey?.email && { email: convey.email }),
    },
  };
}

const styles = StyleSheet.create({
  heading: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  mark: { color: theme.colors.danger },
  phone: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  grow: { flex: 1 },
  back: { flex: 43 },
  send: { flex: 57 },
  under: { flexDirection: 'row', justifyContent: 'space-between', marginTop: 4, gap: 12 },
  hint: { flexShrink: 1, color: theme.colors.ash, fontStyle: 'italic' },
  left: { flexShrink: 0, color: theme.colors.ash },
  none: { flexShrink: 0, color: theme.colors.red },
  label: { color: theme.colors.dusky },
  moment: { paddingHorizontal: 0 },
});
