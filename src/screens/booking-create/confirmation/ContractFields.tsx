import { FieldGroup, FormTextField } from '@/components';
import { get } from '@/i18n';
import type { ReadContract } from '@/store/bookings/contract';
import { EntryField } from '../parts/EntryField';
import type { OrderForm } from '../parts/order';

type Props = {
  form: OrderForm;
  contract: ReadContract;
  placeholders?: Record<'reference' | 'booker_name' | 'staff_name', string>;
};

/** The fields for references and other details that the customer's contract asks for. */
export function ContractFields({
  form,
  contract: { has, needs, label, placeholder },
  placeholders = {
    reference: get('ENTER_REFERENCE'),
    booker_name: get('ENTER_BOOKER_NAME'),
    staff_name: get('ENTER_STAFF_NAME'),
  },
}: Props) {
  const fields = [
    'booker_name',
    'reference',
    'staff_name',
    'lma',
    'additional_field',
    'client_phone',
  ] as const;
  if (!fields.some(has)) return null;
  return (
    <FieldGroup
      form={form}
      fields={['bookerName', 'reference', 'staffName', 'lma', 'additionalField']}
    >
      {has('reference') && (
        <EntryField
          form={form}
          field="reference"
          title={get('REFERENCE')}
          placeholder={placeholders.reference}
          isRequired={needs('reference')}
        />
      )}
      {has('additional_field') && (
        <FormTextField
          form={form}
          field="additionalField"
          title={label}
          placeholderText={placeholder}
          isRequired={needs('additional_field')}
        />
      )}
      {has('lma') && (
        <FormTextField
          form={form}
          field="lma"
          title="LMA"
          placeholderText={get('LMA_PLACEHOLDER')}
          isRequired={needs('lma')}
        />
      )}
      {has('booker_name') && (
        <EntryField
          form={form}
          field="bookerName"
          title={get('BOOKER_NAME')}
          placeholder={placeholders.booker_name}
          isRequired={needs('booker_name')}
        />
      )}
      {has('staff_name') && (
        <EntryField
          form={form}
          field="staffName"
          title={get('STAFF_NAME')}
          placeholder={placeholders.staff_name}
          isRequired={needs('staff_name')}
        />
      )}
      {has('client_phone') && (
        <FormTextField
          form={form}
          field="client_phone"
          title={get('CLIENT_PHONE')}
          placeholderText={get('CLIENT_PHONE_PLACE_HOLEDER')}
          keyboardType="phone-pad"
        />
      )}
    </FieldGroup>
  );
}
