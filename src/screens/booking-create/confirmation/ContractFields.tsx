import { get } from '@/i18n';
import { EntryField } from '../details/EntryField';
import { TypedField } from '../details/Field';
import { Group } from '../details/Group';
import type { ReadContract } from './contract';
import type { ConfirmationForm } from './fields';

type Props = { form: ConfirmationForm; contract: ReadContract };

/** What the customer's contract asks for. */
export const ContractFields = ({ form, contract: { has, needs, label, placeholder } }: Props) => {
  const asked = [
    'booker_name',
    'reference',
    'staff_name',
    'lma',
    'additional_field',
    'client_phone',
  ] as const;
  if (!asked.some(has)) return null;
  return (
    <Group form={form} holds={['bookerName', 'reference', 'staffName', 'lma', 'additionalField']}>
      {has('reference') && (
        <EntryField
          form={form}
          field="reference"
          title={get('REFERENCE')}
          placeholder={get('ENTER_REFERENCE')}
          isRequired={needs('reference')}
        />
      )}
      {has('additional_field') && (
        <TypedField
          form={form}
          field="additionalField"
          title={label}
          placeholderText={placeholder}
          isRequired={needs('additional_field')}
        />
      )}
      {has('lma') && (
        <TypedField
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
          placeholder={get('ENTER_BOOKER_NAME')}
          isRequired={needs('booker_name')}
        />
      )}
      {has('staff_name') && (
        <EntryField
          form={form}
          field="staffName"
          title={get('STAFF_NAME')}
          placeholder={get('ENTER_STAFF_NAME')}
          isRequired={needs('staff_name')}
        />
      )}
      {has('client_phone') && (
        <TypedField
          form={form}
          field="client_phone"
          title={get('CLIENT_PHONE')}
          placeholderText={get('CLIENT_PHONE_PLACE_HOLEDER')}
          keyboardType="phone-pad"
        />
      )}
    </Group>
  );
};
