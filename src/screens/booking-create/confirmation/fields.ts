import type { LocalFile } from '@/core/http/httpClient';
import type { AdvanceBooking, BookingOrder, OrderValidation } from '@/store/bookings/forms';
import type { ConfirmationFill, NotificationType } from '@/store/bookings/records';
import type { Language } from '@/store/languages/service';
import type { User } from '@/store/user/records';
import {
  createDetails,
  missingRecipient,
  type DetailFields,
  type DetailsForm,
} from '../details/form';
import { missingLink } from '../details/MeetingLink';
import type { Written } from '../form/fields';
import { hasPlace } from '../parts/options';
import { readContract } from './contract';
import { questionsFor, type Question } from './questions';

/** What the scene is opened with: an order that the back-end has checked. */
export type ConfirmationProps = {
  booking: BookingOrder;
  rawData?: Record<string, any>;
  /** What it takes over from another booking. */
  prefills?: Prefills;
  validationResponse: OrderValidation;
  advanceBooking?: AdvanceBooking;
};

type Prefills = {
  address?: string | null;
  city?: string | null;
  reference?: string | null;
  staffName?: string | null;
  bookerName?: string | null;
  instructions?: string | null;
  confirmation?: NotificationType[] | null;
  [field: string]: unknown;
};

export type ConfirmationFields = DetailFields & {
  selectedNotificationType: NotificationType['type'];
  lma: string;
  client_phone: string;
  bookingSpecificQuestions: Question[];
  /** Which other ones the interpreter may speak. */
  selectedRelatedLanguages: Language[];
  /** It is on its way, or has arrived. */
  disableSubmit: boolean;
  isPlaced: boolean;
};

export type ConfirmationForm = DetailsForm<ConfirmationFields>;

const entry = <Name extends string>(name: Name, text?: string | null) =>
  text ? [{ [name]: text } as Record<Name, string>] : [];

export const fillsOf = ({ confirmation_fills: fills }: OrderValidation): ConfirmationFill[] =>
  Object.values(fills ?? {});

/** Where the customer's faxes go, if they take any. */
export const faxOf = (user: User | null) =>
  (user?.customer_notification_types as Record<string, any>[] | null | undefined)?.find(
    ({ notification_type }) => notification_type === 'fax',
  );

const recipients = (
  { confirmation }: Prefills,
  fills: ConfirmationFill[],
  user: User | null,
): Pick<ConfirmationFields, 'selectedNotificationType' | 'emails' | 'fax' | 'sms'> => {
  const [first] = confirmation ?? [];
  const way = first?.type ?? 'email';
  const own = (confirmation ?? []).filter(({ type }) => type === way);
  const earlier = fills.findLast(({ email }) => email)?.email;
  const emails = way === 'email' && own.length ? own.map(({ recipient }) => recipient) : [];
  const usual = earlier ?? (way === 'email' ? user?.email : undefined);
  const fax = faxOf(user);
  return {
    selectedNotificationType: way,
    emails: emails.length ? emails.map((email) => ({ email })) : entry('email', usual),
    fax: way === 'fax' ? first.recipient : (fax?.enabled && fax.default_recipient) || '',
    sms: way === 'sms' ? first.recipient : '',
  };
};

const newConfirmation = (
  { booking, prefills = {}, ...order }: ConfirmationProps,
  user: User | null,
): ConfirmationFields => {
  const customer = user?.customer_data;
  const place = booking.type === 'physical' ? customer : undefined;
  const contract = readContract(order.validationResponse.booking_field);
  return {
    ...recipients(prefills, fillsOf(order.validationResponse), user),
    address: prefills.address ?? place?.address ?? '',
    city: prefills.city ?? place?.city ?? '',
    bookerName: entry('booker_name', prefills.bookerName ?? user?.name),
    reference: entry('reference', prefills.reference),
    staffName: entry('staff_name', prefills.staffName),
    instructions: entry('instructions', prefills.instructions ?? customer?.address_2),
    lma: '',
    additionalField: '',
    client_phone: '',
    skypeBookingVideoApp: '',
    videoUrl: '',
    message: '',
    newFiles: [] as LocalFile[],
    bookingSpecificQuestions: questionsFor({ booking, contract, ...order }),
    selectedRelatedLanguages: [],
    wasTried: false,
    disableSubmit: false,
    isPlaced: false,
  };
};

/** Only what is shown can be missing. */
const missingFrom =
  ({ booking: { type }, validationResponse }: ConfirmationProps) =>
  (fields: ConfirmationFields): string[] => {
    const { needs } = readContract(validationResponse.booking_field);
    const lacks = {
      address: hasPlace(type) && !fields.address.trim(),
      instructions: hasPlace(type) && needs('instructions') && !fields.instructions.length,
      bookerName: needs('booker_name') && !fields.bookerName.length,
      reference: needs('reference') && !fields.reference.length,
      staffName: needs('staff_name') && !fields.staffName.length,
      lma: needs('lma') && !fields.lma.trim(),
      additionalField: needs('additional_field') && !fields.additionalField.trim(),
    };
    return [
      ...fields.bookingSpecificQuestions.flatMap(({ key, isShow, value }) =>
        isShow && value === undefined ? key : [],
      ),
      ...(type === 'video_skype' ? missingLink(fields) : []),
      ...Object.entries(lacks).flatMap(([field, isLacking]) => (isLacking ? field : [])),
      ...missingRecipient(fields),
    ];
  };

/** These are the order's own, each time. */
const anew = [
  'bookingSpecificQuestions',
  'selectedRelatedLanguages',
  'wasTried',
  'disableSubmit',
  'isPlaced',
];

/** Opens with what was entered before the customer went back to change the order. */
export const openConfirmation = (order: ConfirmationProps, user: User | null): ConfirmationForm => {
  const usual = newConfirmation(order, user);
  const written: Written = order.rawData?.written ?? {};
  const form = createDetails<ConfirmationFields>(
    { ...usual, ...written.fields },
    {
      missingIn: missingFrom(order),
      fills: fillsOf(order.validationResponse),
    },
  );
  form.subscribe(() => {
    written.fields = Object.fromEntries(
      Object.entries(form.get()).filter(
        ([field, value]) =>
          !anew.includes(field) && value !== usual[field as keyof ConfirmationFields],
      ),
    );
  });
  return form;
};
