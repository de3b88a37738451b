import { NavigationContext } from '@react-navigation/native';
import equal from 'fast-deep-equal';
import { use, useEffect, useEffectEvent, useRef, useState } from 'react';
import { deriveForm, createForm } from '@/components';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { VideoProvider } from '@/core/constants';
import { CrashReporter } from '@/core/crashReporter';
import { origin } from '@/core/http/backend';
import { Router } from '@/core/router';
import { entranceInstructions } from '@/core/sharedHelpers';
import { bookings } from '@/store/bookings';
import { readContract } from '@/store/bookings/contract';
import type {
  AdvanceBooking,
  BookingOrder,
  OrderForm as SentForm,
  OrderValidation,
} from '@/store/bookings/forms';
import type { ConfirmationFill, NotificationType } from '@/store/bookings/records';
import { closeLeading } from '@/store/bookings/workers/orders';
import { useActions, useStore } from '@/store/kit/useStore';
import { languageLine } from '@/store/languageLine';
import type { User } from '@/store/user/records';
import { needsAddress } from '../parts/choose';
import { missingLink } from '../parts/DetailFields';
import {
  emptyOrder,
  earlierEntries,
  entryOf,
  missingRecipient,
  recipientsOf,
  trueKeys,
  warnIfInvalidSmsNumber,
  type OrderFields,
  type OrderForm,
} from '../parts/order';
import {
  answersOf,
  questionsFor,
  takesOtherLanguages,
  resolveBookingType,
  type Question,
} from './Questions';

/** What the scene is opened with: an order that the back-end has checked. */
export type ConfirmationProps = {
  booking: BookingOrder;
  /** In which it was written. */
  form?: OrderForm;
  validationResponse: OrderValidation;
  advanceBooking?: AdvanceBooking;
};

/** Where the customer's faxes go, if they take any. */
export const faxOf = (user: User | null) =>
  user?.customer_notification_types?.find(({ notification_type }) => notification_type === 'fax');

/** What is most likely to be entered. */
const proposalsFor = (
  type: BookingOrder['type'],
  { selectedNotificationType: way, address, city }: OrderFields,
  fills: ConfirmationFill[],
  user: User | null,
  usualWay: NotificationType['type'],
): Partial<OrderFields> => {
  const customer = user?.customer_data;
  const place = type === 'physical' ? customer : undefined;
  // A copy may be of a meeting elsewhere.
  const isOwnPlace = !address || address === place?.address;
  const fax = faxOf(user);
  const earlier = earlierEntries('email', fills).at(-1);
  const isByMail = !way || way === 'email';
  return {
    selectedNotificationType: usualWay,
    emails: entryOf('email', earlier ?? (isByMail ? user?.email : undefined)),
    fax: (fax?.enabled && fax.default_recipient) || '',
    address: place?.address ?? '',
    city: (isOwnPlace ? place?.city : place && city) ?? '',
    bookerName: entryOf('booker_name', user?.name),
    instructions: entryOf('instructions', entranceInstructions(customer, address)),
  };
};

/** Only what is shown can be missing. */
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
      ...(takesOtherLanguages(fields) && !fields.selectedRelatedLanguages.length
        ? ['selectedRelatedLanguages']
        : []),
      ...(type === 'video_skype' ? missingLink(fields) : []),
      ...trueKeys(isMissing),
      ...missingRecipient(fields),
    ];
  };

/** Fills in what is most likely, wherever nobody has entered anything. */
const propose = (
  form: OrderForm,
  type: BookingOrder['type'],
  user: User | null,
  usualWay: NotificationType['type'],
) => {
  const fields = form.get();
  const before = { ...emptyOrder, ...fields.proposed };
  const names = Object.keys(before) as (keyof OrderFields)[];
  const entered: string[] = names.filter((field) => fields[field] !== before[field]);
  const othersIn = (all: Partial<OrderFields>): Partial<OrderFields> =>
    Object.fromEntries(Object.entries(all).filter(([field]) => !entered.includes(field)));
  const own = { ...fields, ...othersIn(emptyOrder) };
  const filled = othersIn(proposalsFor(type, own, form.fills, user, usualWay));
  const proposed = { ...fields.proposed, ...filled };
  if (!equal(proposed, fields.proposed)) form.set({ ...filled, proposed });
};

/** Goes on with the form of the order: whoever went back to change that finds what was entered here. */
const openConfirmation = (order: ConfirmationProps, questions: Question[]): OrderForm => {
  const { form: written = createForm(emptyOrder), validationResponse } = order;
  const fills = Object.values(validationResponse.confirmation_fills ?? {});
  const form = deriveForm(written, { missingIn: missingFrom(order, questions), fills });
  // These are about this order, as the back-end has judged it.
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
    // That one sends its own link.
    video_url: app === VideoProvider.clinic24 ? '' : videoUrl.trim(),
  };
};

/** The order with all that its confirmation adds: this is what is placed. */
const completeOrder = (
  { booking, validationResponse }: ConfirmationProps,
  questions: Question[],
  fields: OrderFields,
): BookingOrder => {
  const contract = readContract(validationResponse.booking_field);
  const { booking_specific_preference, alternative_languages } = answersOf(questions, fields);
  const kind = resolveBookingType(fields, booking.type, contract.isPhoneAgreed);
  const takesFiles = booking.type !== 'text_translation' && booking.type !== 'convey';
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
    // Where nobody meets it is empty: one may still be there from before another type was chosen.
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
    message_files: takesFiles ? [...fields.messageAttachments, ...fields.newFiles] : [],
    ...(Config.BOOKING_SPECIFIC_PREFERENCE !== 'false' && { booking_specific_preference }),
    created_via: origin,
    ...meetingOf(kind.type, fields),
  };
};

/** A second tap may come before the button is drawn anew. */
const idle = { isBusy: false, isPlaced: false };

/**
 * Orders that are being sent, by the form that they were written in. Whoever left the confirmation by a
 * tab, and opened another before the answer came, could order the same once more.
 */
const underWay = new WeakMap<object, typeof idle>();

/** The form of a confirmation, and its end: the order is placed, or put to the others that wait. */
export const usePlaceOrder = (
  props: ConfirmationProps,
  /** How a customer is told who hasn't chosen a way. */
  usualWay: NotificationType['type'] = 'email',
) => {
  // Names of levels and languages may come late.
  useStore(({ translators, languages }) => [translators.translatorLevels, languages.allLanguages]);
  const questions = questionsFor(props, props.form?.get());
  const user = useStore((state) => state.user.userDetails);
  const [form] = useState(() => {
    const opened = openConfirmation(props, questions);
    propose(opened, props.booking.type, user, usualWay);
    return opened;
  });
  // Whoever comes back to the app may have changed it elsewhere.
  const proposeAnew = useEffectEvent(() => propose(form, props.booking.type, user, usualWay));
  useEffect(() => proposeAnew(), [user]);
  const [isSent, setSent] = useState(false);
  const isLoading = useStore((state) => state.bookings.loading);
  const { form: written } = props;
  const progress = useRef((written && underWay.get(written)) ?? { ...idle });
  const actions = useActions(bookings);
  const { startConfirmBooking } = useActions(languageLine);
  const { booking, validationResponse, advanceBooking = {} } = props;
  const { callback = {} } = advanceBooking;

  // An order that was placed while another scene lay over it would be placed again from here.
  const navigation = use(NavigationContext);
  useEffect(
    () =>
      navigation?.addListener('focus', () => {
        if (!progress.current.isPlaced) return;
        Router.pop();
        closeLeading();
      }),
    [navigation],
  );

  const addToOthers = (order: BookingOrder) => {
    callback.clearNormalBookingStates?.();
    actions.addLocalBooking([...AppStore.getState().bookings.localBookings, order]);
    Router.pop();
  };

  const place = (order: BookingOrder) => {
    const { isMultiple, isSameTranslator, isRecurring, isBookingForCollegue } = advanceBooking;
    if (written) underWay.set(written, progress.current);
    const onFinish = () => {
      if (written) underWay.delete(written);
      const placed = AppStore.getState().bookings.createBookingResult;
      progress.current.isPlaced = !!placed && [request, ...several].includes(placed);
      progress.current.isBusy = progress.current.isPlaced;
      setSent(progress.current.isPlaced);
      // Whoever wrote the order may forget it only when it was taken.
      if (progress.current.isPlaced) advanceBooking.clearTextTransState?.();
    };
    const { recurring_dates } = validationResponse;
    const request: SentForm = { ...order, onFinish, ...(isRecurring && { recurring_dates }) };
    const several = isMultiple ? [...AppStore.getState().bookings.localBookings, order] : [];

    if (isMultiple)
      actions.createMultipleBooking(
        { bookings: several, same_translator: isSameTranslator, onFinish },
        callback.clearState ?? advanceBooking.clearState,
      );
    else if (isRecurring) actions.createRecurringBooking(request);
    else if (Config.ENV === 'PELMARAPP' && booking.is_immediate) {
      Router.pop();
      startConfirmBooking(request);
    } else actions.createBooking(request, isBookingForCollegue);
  };

  const submit = () => {
    const fields = form.get();
    if (progress.current.isBusy) return;
    CrashReporter.logScreenWithAction(
      `Create Booking - Is Emergency: ${booking.is_immediate}; type: ${booking.type}`,
    );
    if (warnIfInvalidSmsNumber(fields)) return;
    if (fields.selectedNotificationType === 'email') actions.setEmailsConfirmation(fields.emails);
    progress.current.isBusy = true;
    setSent(true);
    const order = completeOrder(props, questions, fields);
    if (advanceBooking.isAdd) addToOthers(order);
    else place(order);
  };

  // Whoever went back to the form meanwhile could order the same once more.
  return { form, questions, isSent, isSending: isSent && isLoading, submit };
};
