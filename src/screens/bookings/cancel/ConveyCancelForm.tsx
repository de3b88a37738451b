import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  createForm,
  commitPendingInputs,
  QuietButton,
  StrongButton,
  Text,
  TypedField,
  useField,
  FullWidth,
} from '@/components';
import { askFirst } from '@/core/askFirst';
import { withSeconds } from '@/core/clockTimes';
import { BookingType } from '@/core/constants';
import { dayjs, clockOf, dayOf, momentAt } from '@/core/dates';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { latinDigits } from '@/platform/digits';
import type { MessageFields, MessageForm } from '@/screens/booking-create/conveying/message';
import { DateRow, StartRow } from '@/screens/booking-create/parts/OrderRows';
import { emptyOrder } from '@/screens/booking-create/parts/order';
import { bookings } from '@/store/bookings';
import type { ConveyOrder } from '@/store/bookings/forms';
import type { Booking } from '@/store/bookings/records';
import { useActions, useStore } from '@/store/kit/useStore';
import { shownLanguage } from '@/store/languages/service';
import { stepStyles } from './steps';

type Props = {
  /** The booking as the user saw it, and all about it. */
  seen: Booking;
  booking: Booking;
  onPressBack: () => void;
  /** The last field has the keyboard, which may cover it. */
  onTypeLast: () => void;
};

const LONGEST_MESSAGE = 500;
const LONGEST_INSTRUCTIONS = 300;
/** Minutes. What is due sooner becomes an immediate booking by phone. */
const SOON = 5;

type Deadline = Pick<MessageFields, 'dueDate' | 'startTime'>;
type MessageInstead = Deadline &
  Pick<MessageFields, 'conveyMessage' | 'conveyInstructions' | 'phoneNumber'>;

const deadlineNow = (): Deadline => ({ dueDate: dayOf(), startTime: dayjs().format('HH:mm:ss') });

const newMessage = (): MessageForm =>
  createForm<MessageFields>(
    {
      ...emptyOrder,
      ...deadlineNow(),
      conveyMessage: '',
      conveyInstructions: '',
      phoneNumber: '',
    },
    {
      missingIn: (fields) =>
        (['conveyMessage', 'phoneNumber'] as const).filter((field) => !fields[field]),
    },
  );

/** Orders that an interpreter phones somebody and passes on a message, in place of the booking. */
export function ConveyCancelForm({ seen, booking, onPressBack, onTypeLast }: Props) {
  const isBusy = useStore(({ bookings: { isConveyBookingLoading } }) => isConveyBookingLoading);
  const { cancelBookingAndCreateConvey } = useActions(bookings);
  const [form] = useState(newMessage);
  const [opened] = useState(form.get);
  const isComplete = useField(form, (fields) => form.missingIn(fields).length === 0);

  /** Nobody is too late for a deadline that they left alone: writing takes longer than a minute. */
  const keepUp = (): MessageFields => {
    const fields = form.get();
    const isChosen = fields.dueDate !== opened.dueDate || fields.startTime !== opened.startTime;
    return isChosen || leadOf(fields) >= 0 ? fields : { ...fields, ...deadlineNow() };
  };

  const send = (message: MessageFields) =>
    cancelBookingAndCreateConvey({
      newBooking: { data: messageInstead(booking, message) },
      currentBooking: seen,
    });

  const submit = () => {
    form.setTried(true);
    if (!commitPendingInputs(form) || form.missingIn(form.get()).length) return;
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
      <LongText
        isRequired
        form={form}
        field="conveyMessage"
        label="MESSAGE_TO_CONVEY"
        missingText="Please enter some message"
        longest={LONGEST_MESSAGE}
        hint={get('YOUR_ABOVE_MESSAGE_WILL_BE_DELIVERED_IN', {
          language: shownLanguage(booking.language_name),
        })}
      />
      <LongText
        form={form}
        field="conveyInstructions"
        label="KEY_INSTRUCTIONS"
        longest={LONGEST_INSTRUCTIONS}
      />
      <View>
        <Text style={stepStyles.label}>{get('DEADLINE_TO_DELIVER_MESSAGE')}</Text>
        <FullWidth>
          <DateRow form={form} minimum={dayOf()} />
          <StartRow form={form} title="TIME" />
        </FullWidth>
      </View>
      <TypedField
        isRequired
        form={form}
        field="phoneNumber"
        title={get('PHONE_NUMBER_TO_RECIPIENT')}
        missingText="Please add phone number"
        placeholderText="Phone number"
        onFocus={onTypeLast}
      />
      <View style={stepStyles.sideBySide}>
        <QuietButton
          noMargin
          title={get('BACK')}
          disabled={isBusy}
          onPress={onPressBack}
          containerStyle={styles.back}
        />
        <StrongButton
          noMargin
          title={get('CONVEY_MY_MESSAGE')}
          disabled={isBusy}
          isReady={isComplete}
          onPress={submit}
          containerStyle={styles.send}
        />
      </View>
    </View>
  );
}

type LongTextProps = {
  form: MessageForm;
  field: 'conveyMessage' | 'conveyInstructions';
  /** The field's key; that of its placeholder follows from it. */
  label: 'MESSAGE_TO_CONVEY' | 'KEY_INSTRUCTIONS';
  longest: number;
  isRequired?: boolean;
  missingText?: string;
  hint?: string;
};

/** A text of several lines, with how much more of it there can be. */
function LongText({ form, field, label, longest, hint = '', ...others }: LongTextProps) {
  const left = longest - useField(form, (fields) => fields[field]?.length ?? 0);
  return (
    <View>
      <TypedField
        multiline
        form={form}
        field={field}
        title={get(label)}
        placeholderText={get(`${label}_PLACEHOLDER`)}
        maxLength={longest}
        isWrong={left === 0}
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
}

/** Whole minutes that are left. */
export const leadOf = ({ dueDate, startTime }: Deadline) =>
  momentAt(dueDate, clockOf(startTime)).diff(dayjs().startOf('minute'), 'minutes');

/** By what the customer knows the booking, and what their contract may ask for. */
const named = [
  'booker_name',
  'staff_name',
  'staff_phone',
  'reference',
  'lma',
  'additional_field',
  'additional_field_label',
] as const;

/** The order of a message that takes the place of a booking, for the same people. */
export function messageInstead(booking: Booking, message: MessageInstead): ConveyOrder {
  const { from_language_id, language_name, notification_types, convey } = booking;
  const files = convey?.files ?? [];
  return {
    date: message.dueDate,
    time: withSeconds(message.startTime),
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
      message: message.conveyMessage,
      // The field has the ordinary keyboard, whose digits may be those of another script.
      phone: latinDigits(message.phoneNumber ?? ''),
      ...(message.conveyInstructions && { additional_info: message.conveyInstructions }),
      ...(convey?.email && { email: convey.email }),
    },
  };
}

const { colors, textColor } = theme;

const styles = StyleSheet.create({
  back: { flex: 43 },
  send: { flex: 57 },
  under: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  hint: { flexShrink: 1, color: colors.ash, fontStyle: 'italic' },
  left: { flexShrink: 0, color: colors.ash },
  none: { flexShrink: 0, color: textColor.danger },
});
