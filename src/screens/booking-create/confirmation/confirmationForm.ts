import equal from 'fast-deep-equal';
import { createForm, deriveForm } from '@/components';
import { entranceInstructions } from '@/core/entranceInstructions';
import { readContract } from '@/store/bookings/contract';
import type { AdvanceBooking, BookingOrder, OrderValidation } from '@/store/bookings/forms';
import type { NotificationType } from '@/store/bookings/records';
import type { User } from '@/store/user/records';
import { needsAddress } from '../parts/bookingTypes';
import { earlierEntries, entryOf } from '../parts/entries';
import { missingLink } from '../parts/MeetingLink';
import { emptyOrder, trueKeys, type OrderFields, type OrderForm } from '../parts/order';
import { missingRecipient } from '../parts/recipients';
import { acceptsOtherLanguages, type Question } from './customerQuestions';

export type ConfirmationProps = {
  booking: BookingOrder;
  /** The form in which the customer entered the order. */
  form?: OrderForm;
  validationResponse: OrderValidation;
  advanceBooking?: AdvanceBooking;
};

/**
 * Returns the required fields that are empty. Fields and questions that this screen doesn't show
 * aren't required.
 */
const missingFrom =
  ({ booking: { type }, validationResponse }: ConfirmationProps, questions: Question[]) =>
  (fields: OrderFields): string[] => {
    const { needs } = readContract(validationResponse.booking_field);
    const unanswered = questions.filter(
      ({ key, isShow }) => isShow && fields.answers[key] === undefined,
    );
    // The agency knows where the customer's own address is.
    const isElsewhere = fields.address !== fields.proposed.address;
    return [
      ...unanswered.map(({ key }) => key),
      ...trueKeys({
        selectedRelatedLanguages:
          acceptsOtherLanguages(fields) && !fields.selectedRelatedLanguages.length,
        address: needsAddress(type) && !fields.address.trim(),
        city: type === 'physical' && isElsewhere && !fields.city.trim(),
        instructions: needsAddress(type) && needs('instructions') && !fields.instructions.length,
        bookerName: needs('booker_name') && !fields.bookerName.length,
        reference: needs('reference') && !fields.reference.length,
        staffName: needs('staff_name') && !fields.staffName.length,
        lma: needs('lma') && !fields.lma.trim(),
        additionalField: needs('additional_field') && !fields.additionalField.trim(),
      }),
      ...(type === 'video_skype' ? missingLink(fields) : []),
      ...missingRecipient(fields),
    ];
  };

export const faxOf = (user: User | null) =>
  user?.customer_notification_types?.find(({ notification_type }) => notification_type === 'fax');

type PrefillOptions = {
  type: BookingOrder['type'];
  user: User | null;
  defaultNotification: NotificationType['type'];
};

/** Returns the values to prefill, from earlier orders and the customer's profile. */
const proposalsFor = (
  { fills }: OrderForm,
  { selectedNotificationType, address }: OrderFields,
  { type, user, defaultNotification }: PrefillOptions,
): Partial<OrderFields> => {
  const customer = user?.customer_data;
  const isPhysical = type === 'physical';
  const isElsewhere = !!address && address !== customer?.address;
  const fax = faxOf(user);
  const latestEmail = earlierEntries('email', fills).at(-1);
  const isByEmail = !selectedNotificationType || selectedNotificationType === 'email';
  return {
    selectedNotificationType: defaultNotification,
    emails: entryOf('email', latestEmail ?? (isByEmail ? user?.email : undefined)),
    fax: (fax?.enabled && fax.default_recipient) || '',
    address: (isPhysical && customer?.address) || '',
    city: (isPhysical && !isElsewhere && customer?.city) || '',
    bookerName: entryOf('booker_name', user?.name),
    instructions: entryOf('instructions', entranceInstructions(customer, address)),
  };
};

/** Prefills the fields that the customer hasn't edited. */
export const prefill = (form: OrderForm, options: PrefillOptions) => {
  const fields = form.get();
  const prefilledBefore: OrderFields = { ...emptyOrder, ...fields.proposed };
  const names = Object.keys(prefilledBefore) as (keyof OrderFields)[];
  const edited: string[] = names.filter((name) => fields[name] !== prefilledBefore[name]);
  const withoutEdited = (values: Partial<OrderFields>): Partial<OrderFields> =>
    Object.fromEntries(Object.entries(values).filter(([name]) => !edited.includes(name)));

  const ownInput = { ...fields, ...withoutEdited(emptyOrder) };
  const prefilled = withoutEdited(proposalsFor(form, ownInput, options));
  const proposed = { ...fields.proposed, ...prefilled };
  if (!equal(proposed, fields.proposed)) form.set({ ...prefilled, proposed });
};

/**
 * The confirmation form shares its values with the order form, so that they are kept if the user
 * goes back.
 */
export const openConfirmation = (order: ConfirmationProps, questions: Question[]): OrderForm => {
  const { form: orderForm = createForm(emptyOrder), validationResponse } = order;
  const fills = Object.values(validationResponse.confirmation_fills ?? {});
  const form = deriveForm(orderForm, { missingIn: missingFrom(order, questions), fills });
  // Remove the answers of an earlier visit: the server may have asked other questions then.
  form.set({ answers: {}, selectedRelatedLanguages: [] });
  return form;
};
