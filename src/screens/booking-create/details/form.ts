import type { TagFieldHandle } from '@/components';
import type { LocalFile } from '@/core/http/httpClient';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import type { ConfirmationFill, NotificationType } from '@/store/bookings/records';
import { createForm, useField, type FormRecord } from '../parts/formRecord';

type Text<Name extends keyof ConfirmationFill> = Record<Name, string>;

/** What is said of a booking besides whom and when: its place, its meeting, whom to tell, and by which names. */
export type DetailFields = {
  /** How the customer hears of it; an older booking may have no way. */
  selectedNotificationType: NotificationType['type'] | null;
  emails: Text<'email'>[];
  fax: string;
  sms: string;

  // One entry at most, as the fields that suggest earlier ones keep it.
  bookerName: Text<'booker_name'>[];
  reference: Text<'reference'>[];
  staffName: Text<'staff_name'>[];
  instructions: Text<'instructions'>[];
  additionalField: string;

  address: string;
  city: string;

  /** The video provider's code. */
  skypeBookingVideoApp: string;
  videoUrl: string;

  message: string;
  /** Picked here, and uploaded when all is sent. */
  newFiles: LocalFile[];

  /** Somebody tried to send it: what is missing is said from then on. */
  wasTried: boolean;
};

export type TagField = 'emails' | 'bookerName' | 'reference' | 'staffName' | 'instructions';

/** By which name the back-end knows the entries. */
export const nameOf = {
  emails: 'email',
  bookerName: 'booker_name',
  reference: 'reference',
  staffName: 'staff_name',
  instructions: 'instructions',
} as const satisfies Record<TagField, keyof ConfirmationFill>;

export type DetailsForm<Fields extends DetailFields = DetailFields> = FormRecord<Fields> & {
  /** What has to be filled in and isn't. */
  missingIn(fields: Fields): string[];
  /** Fields can't be changed any more. */
  isLocked(): boolean;
  /** Whether that one can't, which the customer is told. */
  refuses(title: string): boolean;
  /** Entered before, to be suggested. */
  fills: ConfirmationFill[];
  /** Fields in which something may stand that is no entry yet. */
  typedIn: Set<TagFieldHandle>;
  /** How far down the page the fields stand. */
  places: Map<string, number>;
};

type Rules<Fields extends DetailFields> = Pick<DetailsForm<Fields>, 'missingIn'> &
  Partial<Pick<DetailsForm<Fields>, 'isLocked' | 'refuses' | 'fills'>>;

export const createDetails = <Fields extends DetailFields>(
  fields: Fields,
  rules: Rules<Fields>,
): DetailsForm<Fields> => ({
  ...createForm(fields),
  isLocked: () => false,
  refuses: () => false,
  fills: [],
  typedIn: new Set(),
  places: new Map(),
  ...rules,
});

/** Whether that is to be said beside its field. */
export const useIsMissing = (form: DetailsForm, field: string) =>
  useField(form, (fields) => fields.wasTried && form.missingIn(fields).includes(field));

/** For a row that opens a list or a picker: once its field is locked, it says so instead. */
export const lockedRow = (form: Pick<DetailsForm, 'isLocked' | 'refuses'>, title: string) =>
  form.isLocked() ? { onPress: () => void form.refuses(title) } : {};

/** Takes what still stands in a field for its value. False when that can't be one, as the field then says. */
export const finishTyping = ({ typedIn }: Pick<DetailsForm, 'typedIn'>) =>
  [...typedIn].map((field) => field.finish()).every(Boolean);

const SMS_NUMBER = /^\+?\(?\d{3}\)?[-\s.]?\d{3}[-\s.]?\d{4,6}$/;

/** Whether text messages wouldn't reach their number, which the customer is told. */
export const refusesNumber = ({ selectedNotificationType, sms }: DetailFields) => {
  const isWrong = selectedNotificationType === 'sms' && !SMS_NUMBER.test(sms);
  if (isWrong) showAlert(get('APP_NAME'), 'Invalid SMS Number');
  return isWrong;
};

/** The recipients, as the back-end is told. */
export const recipientsOf = ({
  selectedNotificationType: type,
  emails,
  fax,
  sms,
}: DetailFields): NotificationType[] => {
  if (!type) return [];
  const recipients = type === 'email' ? emails.map(({ email }) => email) : [{ fax, sms }[type]];
  return recipients.map((recipient) => ({ type, recipient }));
};

/** Which of the recipients is missing. */
export const missingRecipient = (fields: DetailFields): string[] =>
  recipientsOf(fields).some(({ recipient }) => recipient.trim()) || !fields.selectedNotificationType
    ? []
    : [fields.selectedNotificationType === 'email' ? 'emails' : fields.selectedNotificationType];
