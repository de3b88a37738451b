import { FileField, FormTextField, useField } from '@/components';
import { get } from '@/i18n';
import { EntryField } from './EntryField';
import type { OrderForm } from './order';

type Props = { form: OrderForm };

export const MessageField = ({ form, isRequired }: Props & { isRequired?: boolean }) => (
  <FormTextField
    multiline
    isRequired={isRequired}
    form={form}
    field="message"
    title={get('MESSAGE_FOR_INTERPRETER')}
    placeholderText={get('WRITE_MSG_INTERPRETER')}
    lockedAs="MESSAGE_FOR_INTERPRETER"
  />
);

export function NewFiles({ form }: Props) {
  const files = useField(form, (fields) => fields.newFiles);
  return (
    <FileField
      enableResizeImage
      files={files}
      hint={get('CLICK_ICON_TO_UPLOAD_DOCUMENT')}
      fileName={get('ATTACHMENT')}
      onChange={(change) => form.set({ newFiles: change(form.get().newFiles) })}
    />
  );
}

export function RecipientField({ form, isRequired = true }: Props & { isRequired?: boolean }) {
  const type = useField(form, (fields) => fields.selectedNotificationType);
  if (!type) return null;
  if (type === 'email')
    return <EntryField isRequired={isRequired} form={form} field="emails" title={get('EMAIL')} />;
  return (
    <FormTextField
      isRequired={isRequired}
      key={type}
      form={form}
      field={type}
      title={type === 'fax' ? get('FAX') : 'Sms'}
      keyboardType={type === 'fax' ? 'numbers-and-punctuation' : 'phone-pad'}
    />
  );
}
