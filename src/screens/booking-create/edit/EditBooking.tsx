import { useEffect } from 'react';
import {
  CardButtons,
  CardText,
  CardTitle,
  FormButtons,
  FormPage,
  FieldGroup,
  MessageCard,
  QuietButton,
  StrongButton,
  useDismiss,
  useField,
} from '@/components';
import { askFirst } from '@/core/askFirst';
import { getInfo } from '@/core/config';
import { BookingStatus } from '@/core/constants';
import { clockOf } from '@/core/dates';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions } from '@/store/kit/useStore';
import { translators } from '@/store/translators';
import { MeetingLink } from '../parts/MeetingLink';
import { MessageField, NewFiles, RecipientField } from '../parts/DetailFields';
import { PlaceFields } from '../parts/PlaceFields';
import { CountryPreferenceSelector } from '../parts/CountryPreferenceSelector';
import {
  DateRow,
  DurationRow,
  EndRow,
  LanguageRow,
  StartRow,
  PreferencesRow,
} from '../parts/OrderRows';
import { TypeRows } from '../parts/TypeRows';
import { durationUntil, warnIfEndBeforeStart, withStart } from '../parts/orderTimes';
import { type OrderForm } from '../parts/order';
import { TimeSlots } from '../parts/TimeSlots';
import {
  bookingMapping,
  isOpen,
  createEditForm,
  showsCity,
  showsLink,
  showsPlace,
} from './changeBooking';
import { EditFrame, ReferenceFields, StoredFiles, type EditProps } from './EditFrame';
import { buildChange } from './formMapping';

export function EditBooking(props: EditProps) {
  const { getTranslatorLevels } = useActions(translators);
  useEffect(() => {
    if (getInfo('BOOK_SPECIFIC_LEVEL')) getTranslatorLevels();
  }, [getTranslatorLevels]);
  return <EditFrame {...props} mapping={bookingMapping} createForm={createEditForm} Form={Form} />;
}

type FormProps = { booking: Booking; form: OrderForm };

function Form({ booking, form }: FormProps) {
  const save = useSave(booking, form);
  return (
    <FormPage
      form={form}
      onSubmit={save}
      renderButtons={(button) => <FormButtons title="SAVE" {...button} />}
    >
      {isOpen(booking) && <Requirements booking={booking} form={form} />}
      <CountryPreferenceSelector form={form} />
      <Meeting booking={booking} form={form} />
      <ReferenceFields booking={booking} form={form} />
      <FieldGroup form={form}>
        <MessageField form={form} />
        <NewFiles form={form} />
        <StoredFiles booking={booking} form={form} />
      </FieldGroup>
      {!!form.get().selectedNotificationType && (
        <FieldGroup form={form} fields={['emails', 'fax', 'sms']} title={get('CONFIRMATION')}>
          <RecipientField form={form} />
        </FieldGroup>
      )}
    </FormPage>
  );
}

/** The meeting link or the address, depending on the selected booking type. */
function Meeting({ booking, form }: FormProps) {
  const type = useField(form, (fields) => fields.type);
  return (
    <>
      {showsLink(booking, type) && (
        <FieldGroup form={form} fields={['skypeBookingVideoApp', 'videoUrl']}>
          <MeetingLink form={form} />
        </FieldGroup>
      )}
      {showsPlace(booking, type) && (
        <FieldGroup form={form} fields={['address', 'city']}>
          <PlaceFields form={form} hasCityField={showsCity(booking, type)} />
        </FieldGroup>
      )}
    </>
  );
}

/** The fields that decide which interpreters match. */
function Requirements({ booking, form }: FormProps) {
  const preferences = useField(form, (fields) => fields.preferences!);
  return (
    <>
      <LanguageRow form={form} />
      {booking.is_immediate ? (
        <DurationRow form={form} />
      ) : (
        <>
          <Times booking={booking} form={form} />
          <TypeRows form={form} />
        </>
      )}
      <PreferencesRow form={form} preferences={preferences} />
    </>
  );
}

function Times({ booking, form }: FormProps) {
  const hasSlots = useField(form, (fields) => fields.time_slots.length > 0);
  const isFixed = booking.status_id === BookingStatus.assigned;
  const changeStart = (startTime: string) => {
    const fields = form.get();
    // Ignore an unchanged time: the picker reports it as well, but without its seconds.
    if (startTime === clockOf(fields.startTime) || form.warnIfLocked('START_TIME')) return;
    form.set(withStart(startTime, fields));
  };
  const changeEnd = (time: string) => {
    const fields = form.get();
    const duration = durationUntil(time, fields);
    if (duration === fields.duration) return;
    if (!fields.time_slots.length) return form.set({ duration });
    askFirst(get('CHANGE_IN_DURATION_WARNING'), () => form.set({ duration, time_slots: [] }), {
      yes: get('OK'),
      no: get('CANCEL'),
    });
  };
  return (
    <>
      <DateRow form={form} />
      <StartRow form={form} onChange={changeStart} />
      <EndRow form={form} onChange={changeEnd} />
      {(hasSlots || !isFixed) && <TimeSlots form={form} isReadOnly={isFixed} />}
    </>
  );
}

/** Returns the function that saves the edited booking, after the customer has confirmed it. */
const useSave = (booking: Booking, form: OrderForm) => {
  const { validateEditBooking } = useActions(bookings);

  const save = () => {
    const change = buildChange(bookingMapping, booking, form);
    if (change) validateEditBooking(change, booking.status_id);
  };

  return () => {
    if (isOpen(booking) && warnIfEndBeforeStart(form.get())) return;
    askFirst(get('EDIT_BOOKING_CONFIRMATION'), save);
  };
};

type ModalProps = {
  isPassedLateCancellation: boolean;
  isFewTranslatorsMatching: boolean;
  proceed: () => void;
};

/**
 * Milliseconds that this dialog takes to close. Only save afterwards: saving closes the form below
 * the dialog.
 */
const DIALOG_CLOSES = 500;

const reasonFor = ({
  isPassedLateCancellation: isLate,
  isFewTranslatorsMatching: isFew,
}: ModalProps) =>
  [isLate && 'PASSED_LATE_CANCELLATION_LIMIT', isFew && 'FEW_INTERPRETERS_MATCHING']
    .filter(Boolean)
    .join('_AND_');

/** Asks for confirmation if the change comes too late to be free, or if few interpreters match. */
export function EditConfirmationModal(props: ModalProps) {
  const dismiss = useDismiss();
  const reason = reasonFor(props);
  return (
    <MessageCard icon="alert-circle">
      <CardTitle>{`${get('EDIT_BOOKING_CONFIRMATION_TITLE')}:`}</CardTitle>
      {!!reason && <CardText tag="h3">{get(reason)}</CardText>}
      <CardButtons>
        <StrongButton
          title={get('OK')}
          onPress={() => dismiss(() => void setTimeout(props.proceed, DIALOG_CLOSES))}
        />
        <QuietButton title={get('CANCEL')} onPress={() => dismiss()} />
      </CardButtons>
    </MessageCard>
  );
}
