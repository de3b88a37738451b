import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import type { NotificationType } from '@/store/bookings/records';
import { noEntries } from './entries';
import type { OrderFields } from './order';

/*
 * The recipients who are notified about a booking. A form shows those of one type at a time: e-mail
 * addresses, a fax number or a mobile number.
 */

/** Converts saved recipients to form fields. Selects the type (email, fax or SMS) of the first one. */
export const recipientFieldsOf = (notificationTypes: readonly NotificationType[]) => {
  const recipientsByType = (wanted: NotificationType['type']) =>
    notificationTypes.flatMap(({ type, recipient }) => (type === wanted && recipient) || []);
  const emails = recipientsByType('email');
  const [fax = ''] = recipientsByType('fax');
  const [sms = ''] = recipientsByType('sms');
  return {
    selectedNotificationType: notificationTypes[0]?.type ?? null,
    emails: emails.length ? emails.map((email) => ({ email })) : noEntries,
    fax,
    sms,
  };
};

/** Returns the recipients of the confirmation by the selected channel: e-mail, fax or SMS. */
export const recipientsOf = ({
  selectedNotificationType: type,
  emails,
  fax,
  sms,
}: OrderFields): NotificationType[] => {
  if (!type) return [];
  const recipients = type === 'email' ? emails.map(({ email }) => email) : [{ fax, sms }[type]];
  return recipients.map((recipient) => ({ type, recipient }));
};

export const missingRecipient = (fields: OrderFields): string[] => {
  const type = fields.selectedNotificationType;
  const hasRecipient = recipientsOf(fields).some(({ recipient }) => recipient.trim());
  if (!type || hasRecipient) return [];
  return [type === 'email' ? 'emails' : type];
};

const SMS_NUMBER = /^\+?\d{10,12}$/;
const SEPARATORS = /[-\s.()]/g;

export const warnIfInvalidSmsNumber = ({ selectedNotificationType, sms }: OrderFields) => {
  const isInvalid =
    selectedNotificationType === 'sms' && !SMS_NUMBER.test(sms.replace(SEPARATORS, ''));
  if (isInvalid) showAlert(get('APP_NAME'), 'Invalid SMS Number');
  return isInvalid;
};
