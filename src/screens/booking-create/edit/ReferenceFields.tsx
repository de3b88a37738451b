import { get } from '@/i18n';
import type { Booking } from '@/store/bookings/records';
import { EntryField } from '../details/EntryField';
import { TypedField } from '../details/Field';
import { Group } from '../details/Group';
import { hasAdditionalField, type EditForm } from './fields';

type Props = { booking: Booking; form: EditForm };

/** By which names the customer knows the booking. */
export const ReferenceFields = ({ booking, form }: Props) => (
  <Group form={form} holds={['additionalField']}>
    <EntryField form={form} field="bookerName" title={get('BOOKER_NAME')} />
    <EntryField form={form} field="reference" title={get('REFERENCE')} />
    <EntryField form={form} field="staffName" title={get('STAFF_NAME')} />
    {hasAdditionalField(booking) && (
      <TypedField
        form={form}
        field="additionalField"
        title={booking.additional_field_label || 'Tilläggsinformation'}
        isRequired={!!booking.additional_field}
      />
    )}
  </Group>
);
