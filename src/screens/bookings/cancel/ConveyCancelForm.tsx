import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Button, Icon, Text, TextInput } from '@/components';
import { askFirst } from '@/core/askFirst';
import { withoutSeconds } from '@/core/clockTimes';
import { dayjs } from '@/core/dates';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { bookings } from '@/store/bookings';
import { useActions, useStore } from '@/store/kit/useStore';
import { DeadlineRow } from './DeadlineRow';
import { LongText } from './LongText';
import { leadOf, messageInstead, type Message } from './messageInstead';
import { stepStyles } from './stepStyles';
import { useCancelled } from './useCancelled';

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

const styles = StyleSheet.create({
  heading: { color: theme.colors.dusky, fontFamily: theme.fonts.bold },
  mark: { color: theme.colors.danger },
  phone: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  grow: { flex: 1 },
  back: { flex: 43 },
  send: { flex: 57 },
});
