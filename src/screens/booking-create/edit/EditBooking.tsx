/*
 * Shows the page on which a customer changes an existing booking. `EditBooking` hands the mapping,
 * the form's factory and the component `Form` to `EditFrame`, which supplies the booking and the
 * form. The sections read and write that one shared form, while the booking decides which of them
 * are shown. Saving checks the times, asks for confirmation, and passes what `buildChange` makes
 * of booking and form to the store.
 */
import { useEffect } from 'react';
import { FieldGroup, FormButtons, FormPage, useField } from '@/components';
import { askFirst } from '@/core/askFirst';
import { getInfo } from '@/core/config';
import { BookingStatus } from '@/core/constants';
import { clockOf } from '@/core/dates';
import { get } from '@/i18n';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { useActions } from '@/store/kit/useStore';
import { translators } from '@/store/translators';
import { CountryPreferenceSelector } from '../parts/CountryPreferenceSelector';
import { MessageField, NewFiles, RecipientField } from '../parts/DetailFields';
import { MeetingLink } from '../parts/MeetingLink';
import type { OrderForm } from '../parts/order';
import {
  DateRow,
  DurationRow,
  EndRow,
  LanguageRow,
  PreferencesRow,
  StartRow,
} from '../parts/OrderRows';
import { durationUntil, warnIfEndBeforeStart, withStart } from '../parts/orderTimes';
import { PlaceFields } from '../parts/PlaceFields';
import { TimeSlots } from '../parts/TimeSlots';
import { TypeRows } from '../parts/TypeRows';
import { bookingMapping, createEditForm } from './bookingMapping';
import { buildChange } from './buildChange';
import { EditFrame, type EditProps } from './EditFrame';
import { canChangeRequirements, showsCity, showsLink, showsPlace } from './editRules';
import { ReferenceFields } from './ReferenceFields';
import { StoredFiles } from './StoredFiles';

export function EditBooking(props: EditProps) {
  const { getTranslatorLevels } = useActions(translators);
  useEffect(() => {
    // The levels are fetched only where the configuration lets customers book by level.
    if (getInfo('BOOK_SPECIFIC_LEVEL')) getTranslatorLevels();
  }, [getTranslatorLevels]);
  return <EditFrame {...props} mapping={bookingMapping} createForm={createEditForm} Form={Form} />;
}

type FormProps = { booking: Booking; form: OrderForm };

function Form({ booking, form }: FormProps) {
  const { validateEditBooking } = useActions(bookings);
  // Runs after the question is confirmed and reads the form only then. When `buildChange` returns
  // nothing, no request is made.
  const save = () => {
    const change = buildChange(bookingMapping, booking, form);
    if (change) validateEditBooking(change, booking.status_id);
  };
  const submit = () => {
    // The times are checked only if their rows are shown; otherwise the user would be stopped by
    // an error that can't be corrected here.
    if (canChangeRequirements(booking) && warnIfEndBeforeStart(form.get())) return;
    askFirst(get('EDIT_BOOKING_CONFIRMATION'), save);
  };
  return (
    <FormPage
      form={form}
      onSubmit={submit}
      renderButtons={(button) => <FormButtons title="SAVE" {...button} />}
    >
      {canChangeRequirements(booking) && <Requirements booking={booking} form={form} />}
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

/** The fields that decide which interpreters match. */
function Requirements({ booking, form }: FormProps) {
  // Subscribes to the preferences, so the row is drawn again when they change.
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
  // Subscribes only to whether there are slots, not to the slots themselves.
  const hasSlots = useField(form, (fields) => fields.time_slots.length > 0);
  const isAccepted = booking.status_id === BookingStatus.assigned;
  const changeStart = (startTime: string) => {
    const fields = form.get();
    // Ignore an unchanged time. Compare without the seconds, which the picker doesn't report.
    const isUnchanged = startTime === clockOf(fields.startTime);
    // An unchanged time is dropped first, so that confirming the picker as it stood brings no
    // message about a locked field. It also keeps seconds: 10:00 from the picker leaves a stored
    // 10:00:17 alone.
    if (isUnchanged || form.warnIfLocked('START_TIME')) return;
    form.set(withStart(startTime, fields));
  };
  const changeEnd = (time: string) => {
    const fields = form.get();
    const duration = durationUntil(time, fields);
    // Without a change there is nothing to ask, even if there are alternative times.
    if (duration === fields.duration) return;
    // A new duration no longer fits the alternative times, so they are removed with it, but only
    // after a warning. From 10:00, moving the end from 11:30 to 12:30 gives 150 minutes; on cancel
    // both stay as they were.
    if (!fields.time_slots.length) return form.set({ duration });
    askFirst(get('CHANGE_IN_DURATION_WARNING'), () => form.set({ duration, time_slots: [] }), {
      yes: get('OK'),
      no: get('CANCEL'),
    });
  };
  // An accepted booking shows its alternative times read-only, and no section at all if it has
  // none.
  return (
    <>
      <DateRow form={form} />
      <StartRow form={form} onChange={changeStart} />
      <EndRow form={form} onChange={changeEnd} />
      {(hasSlots || !isAccepted) && <TimeSlots form={form} isReadOnly={isAccepted} />}
    </>
  );
}

function Meeting({ booking, form }: FormProps) {
  // Taken from the form and not from the booking, so that choosing another type swaps the fields
  // for link and place at once.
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
