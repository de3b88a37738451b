import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  createForm,
  commitPendingInputs,
  QuietButton,
  StrongButton,
  Text,
  FormTextField,
  useDraft,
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
  listedBooking: Booking;
  booking: Booking;
  onPressBack: () => void;
  /** Called when the last field gets the focus, to scroll it above the keyboard. */
  onTypeLast: () => void;
};

const MAX_MESSAGE_LENGTH = 500;
const MAX_INSTRUCTIONS_LENGTH = 300;
/** If the message is due sooner, the app warns that it becomes an immediate phone booking. */
const MIN_MINUTES_AHEAD = 5;

type Deadline = Pick<MessageFields, 'dueDate' | 'startTime'>;
type ReplacementFields = Deadline &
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

/** Cancels a meeting and orders a message instead, which an interpreter conveys by phone. */
export function ConveyCancelForm({ listedBooking, booking, onPressBack, onTypeLast }: Props) {
  const { isBusy, isOrdered } = useStore(({ bookings }) => ({
    isBusy: bookings.isConveyBookingLoading,
    isOrdered: bookings.showConveyNextSheet,
  }));
  const { cancelBookingAndCreateConvey } = useActions(bookings);
  const { form, discard } = useDraft(`message instead of ${booking.id}`, newMessage);
  const isComplete = useField(form, (fields) => form.missingIn(fields).length === 0);
  useEffect(() => {
    if (isOrdered) discard();
  });

  /** The default deadline is the time when the form opened: replace it if it has passed meanwhile. */
  const withCurrentDeadline = (): MessageFields => {
    const fields = form.get();
    const changes = form.changes();
    const isDefault = !('dueDate' in changes || 'startTime' in changes);
    const hasPassed = minutesUntil(fields) < 0;
    return isDefault && hasPassed ? { ...fields, ...deadlineNow() } : fields;
  };

  const send = (message: MessageFields) =>
    cancelBookingAndCreateConvey({
      newBooking: { data: replacementOrder(booking, message) },
      currentBooking: listedBooking,
    });

  const submit = () => {
    form.setShowsMissing(true);
    if (!commitPendingInputs(form) || form.missingIn(form.get()).length) return;
    const message = withCurrentDeadline();
    const minutesLeft = minutesUntil(message);
    if (minutesLeft < 0) showAlert(get('DUE_DATE_IS_IN_PAST'), '');
    else if (minutesLeft >= MIN_MINUTES_AHEAD) send(message);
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
        maxLength={MAX_MESSAGE_LENGTH}
        hint={get('YOUR_ABOVE_MESSAGE_WILL_BE_DELIVERED_IN', {
          language: shownLanguage(booking.language_name),
        })}
      />
      <LongText
        form={form}
        field="conveyInstructions"
        label="KEY_INSTRUCTIONS"
        maxLength={MAX_INSTRUCTIONS_LENGTH}
      />
      <View>
        <Text style={stepStyles.label}>{get('DEADLINE_TO_DELIVER_MESSAGE')}</Text>
        <FullWidth>
          <DateRow form={form} minimum={dayOf()} />
          <StartRow form={form} title="TIME" />
        </FullWidth>
      </View>
      <FormTextField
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
          onPress={() => {
            discard();
            onPressBack();
          }}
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
  /** The text key of the title. With "_PLACEHOLDER" added, it is the key of the placeholder. */
  label: 'MESSAGE_TO_CONVEY' | 'KEY_INSTRUCTIONS';
  maxLength: number;
  isRequired?: boolean;
  missingText?: string;
  hint?: string;
};

function LongText({ form, field, label, maxLength, hint = '', ...others }: LongTextProps) {
  const charactersLeft = maxLength - useField(form, (fields) => fields[field]?.length ?? 0);
  return (
    <View>
      <FormTextField
        multiline
        form={form}
        field={field}
        title={get(label)}
        placeholderText={get(`${label}_PLACEHOLDER`)}
        maxLength={maxLength}
        isWrong={charactersLeft === 0}
        {...others}
      />
      <View style={styles.under}>
        <Text tag="h5" style={styles.hint}>
          {hint}
        </Text>
        <Text tag="h5" style={charactersLeft > 0 ? styles.counter : styles.counterAtZero}>
          {`Character limit : ${charactersLeft}`}
        </Text>
      </View>
    </View>
  );
}

export const minutesUntil = ({ dueDate, startTime }: Deadline) =>
  momentAt(dueDate, clockOf(startTime)).diff(dayjs().startOf('minute'), 'minutes');

/** Copied from the cancelled booking to the message: some contracts require these fields. */
const copiedFields = [
  'booker_name',
  'staff_name',
  'staff_phone',
  'reference',
  'lma',
  'additional_field',
  'additional_field_label',
] as const;

/** The order for the message that replaces the cancelled meeting. */
export function replacementOrder(booking: Booking, message: ReplacementFields): ConveyOrder {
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
    ...Object.fromEntries(
      copiedFields.flatMap((name) => (booking[name] ? [[name, booking[name]]] : [])),
    ),
    convey_files: files,
    message_files: files,
    ...(notification_types?.length && { notification_types }),
    gender: '',
    translator_levels: [],
    convey: {
      message: message.conveyMessage,
      // Convert digits of other scripts: users can type the number with an Arabic keyboard, for
      // example.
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
  counter: { flexShrink: 0, color: colors.ash },
  counterAtZero: { flexShrink: 0, color: textColor.danger },
});
