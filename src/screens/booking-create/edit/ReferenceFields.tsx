/*
 * Renders the booker, reference and staff name rows of the edit form, and an extra text field for
 * bookings that hasAdditionalField accepts.
 */
import { FieldGroup, FormTextField } from '@/components';
import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { EntryField } from '../parts/EntryField';
import type { OrderForm } from '../parts/order';
import { hasAdditionalField } from './editRules';

/**
 * The extra field's title falls back to a fixed Swedish text if the booking has no label. It is
 * marked as required if the saved booking already has a value.
 */
export const ReferenceFields = ({ booking, form }: { booking: Booking; form: OrderForm }) => (
  <FieldGroup form={form} fields={['additionalField']}>
    <EntryField form={form} field="bookerName" title={get('BOOKER_NAME')} />
    <EntryField form={form} field="reference" title={get('REFERENCE')} />
    <EntryField form={form} field="staffName" title={get('STAFF_NAME')} />
    {hasAdditionalField(booking) && (
      <FormTextField
        form={form}
        field="additionalField"
        title={booking.additional_field_label || 'Tilläggsinformation'}
        isRequired={!!booking.additional_field}
      />
    )}
  </FieldGroup>
);
