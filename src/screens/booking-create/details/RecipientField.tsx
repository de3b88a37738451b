/*
 * Shows one input for the recipient of a booking's messages, chosen by the form's way of
 * notification, and nothing while no way is set.
 */
import { get } from '@/i18n';
import { useField } from '../parts/formRecord';
import { EntryField } from './EntryField';
import { TypedField } from './Field';
import type { DetailsForm } from './form';

type Props = { form: DetailsForm; isRequired?: boolean };

/** Where the booking's messages go, by the way that was chosen. */
export function RecipientField({ form, isRequired = true }: Props) {
  const way = useField(form, (fields) => fields.selectedNotificationType);
  if (!way) return null;
  if (way === 'email')
    return <EntryField isRequired={isRequired} form={form} field="emails" title={get('EMAIL')} />;
  // Only 'fax' and 'sms' get here, and both are also names of form fields.
  return (
    <TypedField
      isRequired={isRequired}
      key={way}
      form={form}
      field={way}
      title={way === 'fax' ? get('FAX') : 'Sms'}
      keyboardType={way === 'fax' ? 'numbers-and-punctuation' : 'phone-pad'}
    />
  );
}
