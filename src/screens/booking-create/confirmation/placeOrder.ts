import equal from 'fast-deep-equal';
import { useEffect, useEffectEvent, useState } from 'react';
import { createForm, deriveForm, useField, useSceneEvent, type Form } from '@/components';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { VideoProvider } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { entranceInstructions } from '@/core/entranceInstructions';
import { clientName } from '@/core/http/api';
import { Router } from '@/core/router';
import { bookings } from '@/store/bookings';
import { readContract } from '@/store/bookings/contract';
import type {
  AdvanceBooking,
  BookingOrder,
  OrderRequest,
  OrderValidation,
} from '@/store/bookings/forms';
import type { ConfirmationFill, NotificationType } from '@/store/bookings/records';
import { closePreviousSteps } from '@/store/bookings/sagas/placeOrder';
import { useActions, useStore } from '@/store/kit/useStore';
import { languageLine } from '@/store/languageLine';
import type { User } from '@/store/user/records';
import { matchesOrder } from '../ordering/orderRequest';
import { type NewOrderFields } from '../ordering/newOrder';
import { needsAddress } from '../parts/bookingTypes';
import { missingLink } from '../parts/MeetingLink';
import { emptyOrder, trueKeys, type OrderFields, type OrderForm } from '../parts/order';
import { earlierEntries, entryOf } from '../parts/entries';
import { missingRecipient, recipientsOf, warnIfInvalidSmsNumber } from '../parts/recipients';
import {
  answersOf,
  questionsFor,
  acceptsOtherLanguages,
  resolveBookingType,
  type Question,
} from './Questions';

/** The props of the confirmation: an order that the server has validated. */
export type ConfirmationProps = {
  booking: BookingOrder;
  /** The form in which the order was written. */
  form?: OrderForm;
  validationResponse: OrderValidation;
  advanceBooking?: AdvanceBooking;
};

/** The customer's fax settings. */
export const faxOf = (user: User | null) =>
  user?.customer_notification_types?.find(({ notification_type }) => notification_type === 'fax');

/** The values to prefill, from earlier orders and the customer's profile. */
const proposalsFor = (
  type: BookingOrder['type'],
  { selectedNotificationType, address, city }: OrderFields,
  fills: ConfirmationFill[],
  user: User | null,
  defaultNotification: NotificationType['type'],
): Partial<OrderFields> => {
  const customer = user?.customer_data;
  const ownPlace = type === 'physical' ? customer : undefined;
  // False for a copied booking at another address: keep its city then.
  const isOwnPlace = !address || address === ownPlace?.address;
  const fax = faxOf(user);
  const latestEmail = earlierEntries('email', fills).at(-1);
  const isByEmail = !selectedNotificationType || selectedNotificationType === 'email';
  return {
    selectedNotificationType: defaultNotification,
    emails: entryOf('email', latestEmail ?? (isByEmail ? user?.email : undefined)),
    fax: (fax?.enabled && fax.default_recipient) || '',
    address: ownPlace?.address ?? '',
    city: (isOwnPlace ? ownPlace?.city : ownPlace && city) ?? '',
    bookerName: entryOf('booker_name', user?.name),
    instructions: entryOf('instructions', entranceInstructions(customer, address)),
  };
};

/**
 * Returns the function that finds empty required fields. Fields that aren't shown are never
 * required.
 */
const missingFrom =
  ({ booking: { type }, validationResponse }: ConfirmationProps, questions: Question[]) =>
  (fields: OrderFields): string[] => {
    const { needs } = readContract(validationResponse.booking_field);
    const isMissing = {
      address: needsAddress(type) && !fields.address.trim(),
      instructions: needsAddress(type) && needs('instructions') && !fields.instructions.length,
      bookerName: needs('booker_name') && !fields.bookerName.length,
      reference: needs('reference') && !fields.reference.length,
      staffName: needs('staff_name') && !fields.staffName.length,
      lma: needs('lma') && !fields.lma.trim(),
      additionalField: needs('additional_field') && !fields.additionalField.trim(),
    };
    return [
      ...questions.flatMap(({ key, isShow }) =>
        isShow && fields.answers[key] === undefined ? key : [],
      ),
      ...(acceptsOtherLanguages(fields) && !fields.selectedRelatedLanguages.length
        ? ['selectedRelatedLanguages']
        : []),
      ...(type === 'video_skype' ? missingLink(fields) : []),
      ...trueKeys(isMissing),
      ...missingRecipient(fields),
    ];
  };

/** Prefills all fields that the user hasn't edited. */
const prefill = (
  form: OrderForm,
  type: BookingOrder['type'],
  user: User | null,
  defaultNotification: NotificationType['type'],
) => {
  const fields = form.get();
  const untouched = { ...emptyOrder, ...fields.proposed };
  const names = Object.keys(untouched) as (keyof OrderFields)[];
  const edited: string[] = names.filter((field) => fields[field] !== untouched[field]);
  const withoutEdited = (all: Partial<OrderFields>): Partial<OrderFields> =>
    Object.fromEntries(Object.entries(all).filter(([field]) => !edited.includes(field)));

  const entered = { ...fields, ...withoutEdited(emptyOrder) };
  const proposals = proposalsFor(type, entered, form.fills, user, defaultNotification);
  const prefilled = withoutEdited(proposals);
  const proposed = { ...fields.proposed, ...prefilled };
  if (!equal(proposed, fields.proposed)) form.set({ ...prefilled, proposed });
};

/**
 * Continues with the form of the order, so that the values in the confirmation are kept if the user
 * goes back.
 */
const openConfirmation = (order: ConfirmationProps, questions: Question[]): OrderForm => {
  const { form: orderForm = createForm(emptyOrder), validationResponse } = order;
  const fills = Object.values(validationResponse.confirmation_fills ?? {});
  const form = deriveForm(orderForm, { missingIn: missingFrom(order, questions), fills });
  // Reset the answers: they were for the questions of an earlier validation.
  form.set({ answers: {}, selectedRelatedLanguages: [] });
  return form;
};

const meetingOf = (
  type: BookingOrder['type'],
  { skypeBookingVideoApp: app, videoUrl }: OrderFields,
): Partial<BookingOrder> => {
  if (type === 'video') return { video_provider: 'jitsi', video_provider_other: '' };
  if (type !== 'video_skype') return {};
  const provider = app || 'skype';
  return {
    video_provider: provider as BookingOrder['video_provider'],
    video_provider_other: provider,
    // Clinic24 creates its own link: don't send that of another platform, which the hidden field
    // can still contain.
    video_url: app === VideoProvider.clinic24 ? '' : videoUrl.trim(),
  };
};

/** The order with everything that was entered in the confirmation. */
const completeOrder = (
  { booking, validationResponse }: ConfirmationProps,
  questions: Question[],
  fields: OrderFields,
): BookingOrder => {
  const contract = readContract(validationResponse.booking_field);
  const { booking_specific_preference, alternative_languages } = answersOf(questions, fields);
  const kind = resolveBookingType(fields, booking.type, contract.isPhoneAgreed);
  const hasMessageFiles = booking.type !== 'text_translation' && booking.type !== 'convey';
  return {
    ...booking,
    ...kind,
    notification_types: recipientsOf(fields),
    alternative_languages,
    booker_name: fields.bookerName[0]?.booker_name ?? '',
    reference: fields.reference[0]?.reference ?? '',
    staff_name: fields.staffName[0]?.staff_name ?? '',
    lma: fields.lma,
    additional_field: fields.additionalField,
    additional_field_label: contract.has('additional_field') ? contract.label : null,
    // The form may still contain an address that was entered for another booking type.
    ...(needsAddress(booking.type)
      ? {
          address: fields.address,
          city: fields.city,
          instructions: fields.instructions[0]?.instructions ?? '',
        }
      : { address: '', city: '', instructions: '' }),
    ...(contract.has('client_phone') &&
      fields.client_phone && { client_phone: fields.client_phone }),
    message: booking.message || fields.message,
    message_files: hasMessageFiles ? [...fields.messageAttachments, ...fields.newFiles] : [],
    ...(Config.BOOKING_SPECIFIC_PREFERENCE !== 'false' && { booking_specific_preference }),
    created_via: clientName,
    ...meetingOf(kind.type, fields),
  };
};

/** `sending` prevents a second submission. `placed` closes the confirmation. */
type Progress = { status: 'idle' | 'sending' | 'placed' };

/** The orders that are being sent, by the form in which they were written. */
const ordersBeingSent = new WeakMap<
  OrderForm,
  { booking: BookingOrder; progress: Form<Progress> }
>();

/**
 * Whether two orders from this form are the same. For new orders, `matchesOrder` ignores the
 * default times, which change with the clock.
 */
const isSameOrder = (form: OrderForm, booking: BookingOrder, other: BookingOrder) => {
  const fields = form.get();
  return 'kind' in fields ? matchesOrder(fields as NewOrderFields, other) : equal(booking, other);
};

/**
 * If the user leaves the confirmation while the order is being sent, and opens it again, both
 * confirmations share the progress. A different order from the same form gets its own.
 */
const progressOf = ({ form, booking }: ConfirmationProps): Form<Progress> => {
  const sent = form && ordersBeingSent.get(form);
  if (sent && isSameOrder(form, booking, sent.booking)) return sent.progress;
  return createForm<Progress>({ status: 'idle' });
};

/**
 * The form of the confirmation, and the function that places the order or collects it with others.
 */
export const usePlaceOrder = (
  props: ConfirmationProps,
  /** How the confirmation is sent until the customer selects another way. */
  defaultNotification: NotificationType['type'] = 'email',
) => {
  const { form: orderForm, booking, validationResponse, advanceBooking = {} } = props;
  const { callback = {} } = advanceBooking;
  const actions = useActions(bookings);
  const { startConfirmBooking } = useActions(languageLine);

  // Re-render when the names of levels and languages have loaded: the questions contain them.
  useStore(({ translators, languages }) => [translators.translatorLevels, languages.allLanguages]);
  const questions = questionsFor(props, orderForm?.get());

  const user = useStore((state) => state.user.userDetails);
  const [form] = useState(() => {
    const opened = openConfirmation(props, questions);
    prefill(opened, booking.type, user, defaultNotification);
    return opened;
  });
  // Update the prefilled fields when the profile changes.
  const updatePrefilled = useEffectEvent(() =>
    prefill(form, booking.type, user, defaultNotification),
  );
  useEffect(() => updatePrefilled(), [user]);

  const [progress] = useState(() => progressOf(props));
  const status = useField(progress, (fields) => fields.status);

  // If another screen covered the confirmation when the order was placed, close it on return.
  useSceneEvent('focus', () => {
    if (progress.get().status !== 'placed') return;
    Router.pop();
    closePreviousSteps();
  });

  const collect = (order: BookingOrder) => {
    callback.clearNormalBookingStates?.();
    actions.addLocalBooking([...AppStore.getState().bookings.localBookings, order]);
    Router.pop();
  };

  const place = (order: BookingOrder) => {
    const { isMultiple, isSameTranslator, isRecurring, isBookingForCollegue } = advanceBooking;
    const { recurring_dates } = validationResponse;
    const onFinish = (isPlaced: boolean) => {
      if (orderForm && ordersBeingSent.get(orderForm)?.progress === progress)
        ordersBeingSent.delete(orderForm);
      progress.set({ status: isPlaced ? 'placed' : 'idle' });
      if (isPlaced) advanceBooking.clearTextTransState?.();
    };
    const request: OrderRequest = { ...order, onFinish, ...(isRecurring && { recurring_dates }) };
    const collected = isMultiple ? [...AppStore.getState().bookings.localBookings, order] : [];
    if (orderForm) ordersBeingSent.set(orderForm, { booking, progress });

    if (isMultiple)
      actions.createMultipleBooking(
        { bookings: collected, same_translator: isSameTranslator, onFinish },
        callback.clearState ?? advanceBooking.clearState,
      );
    else if (isRecurring) actions.createRecurringBooking(request);
    else if (Config.ENV === 'PELMARAPP' && booking.is_immediate) {
      Router.pop();
      startConfirmBooking(request);
    } else actions.createBooking(request, isBookingForCollegue);
  };

  const submit = () => {
    // Ignore a double tap, and an order that is already being sent from another confirmation.
    if (progress.get().status !== 'idle') return;
    CrashReporter.logScreenWithAction(
      `Create Booking - Is Emergency: ${booking.is_immediate}; type: ${booking.type}`,
    );
    const fields = form.get();
    if (warnIfInvalidSmsNumber(fields)) return;
    if (fields.selectedNotificationType === 'email') actions.setEmailsConfirmation(fields.emails);
    progress.set({ status: 'sending' });
    const order = completeOrder(props, questions, fields);
    if (advanceBooking.isAdd) collect(order);
    else place(order);
  };

  return { form, questions, status, submit };
};
