import equal from 'fast-deep-equal';
import { useEffect, useEffectEvent, useState } from 'react';
import { createForm, useField, useSceneEvent, type Form } from '@/components';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { bookings } from '@/store/bookings';
import type { BookingOrder, OrderRequest } from '@/store/bookings/forms';
import type { NotificationType } from '@/store/bookings/records';
import { closePreviousSteps } from '@/store/bookings/sagas/placeOrder';
import { useActions, useStore } from '@/store/kit/useStore';
import { languageLine } from '@/store/languageLine';
import type { NewOrderFields } from '../ordering/newOrder';
import { matchesOrder } from '../ordering/orderRequest';
import type { OrderForm } from '../parts/order';
import { warnIfInvalidSmsNumber } from '../parts/recipients';
import { rememberSentInput } from '../parts/sentInput';
import { completeOrder } from './completeOrder';
import { openConfirmation, prefill, type ConfirmationProps } from './confirmationForm';
import { questionsFor } from './customerQuestions';

type Progress = { status: 'idle' | 'sending' | 'placed' };

/** The order that is being sent from each form, with its progress. */
const ordersBeingSent = new WeakMap<
  OrderForm,
  { booking: BookingOrder; progress: Form<Progress> }
>();

/** New orders have default times, which change with the clock: `matchesOrder` ignores them. */
const isSameOrder = (form: OrderForm, booking: BookingOrder, other: BookingOrder) => {
  const fields = form.get();
  const isNewOrder = 'kind' in fields;
  return isNewOrder ? matchesOrder(fields as NewOrderFields, other) : equal(booking, other);
};

/**
 * The user can leave the confirmation screen while the order is being sent, and open it again. Both
 * screens then share the progress, so that the order is only sent once.
 */
const progressOf = ({ form, booking }: ConfirmationProps): Form<Progress> => {
  const sent = form && ordersBeingSent.get(form);
  if (sent && isSameOrder(form, booking, sent.booking)) return sent.progress;
  return createForm<Progress>({ status: 'idle' });
};

export const usePlaceOrder = (
  props: ConfirmationProps,
  /** The preselected way to send the booking confirmation. */
  defaultNotification: NotificationType['type'] = 'email',
) => {
  const { form: orderForm, booking, validationResponse, advanceBooking = {} } = props;
  const { callback = {} } = advanceBooking;
  const actions = useActions(bookings);
  const { startConfirmBooking } = useActions(languageLine);

  // Re-render when levels and languages have loaded: the questions contain their names.
  useStore(({ translators, languages }) => [translators.translatorLevels, languages.allLanguages]);
  const questions = questionsFor(props, orderForm?.get());

  const user = useStore((state) => state.user.userDetails);
  const prefillOptions = { type: booking.type, user, defaultNotification };
  const [form] = useState(() => {
    const opened = openConfirmation(props, questions);
    prefill(opened, prefillOptions);
    return opened;
  });
  const updatePrefilled = useEffectEvent(() => prefill(form, prefillOptions));
  useEffect(() => updatePrefilled(), [user]);

  const [progress] = useState(() => progressOf(props));
  const status = useField(progress, (fields) => fields.status);

  // If another screen covered this one when the order was placed, close this one on return.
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
    if (orderForm) {
      ordersBeingSent.set(orderForm, { booking, progress });
      rememberSentInput(orderForm);
    }
    const onFinish = (isPlaced: boolean) => {
      if (orderForm && ordersBeingSent.get(orderForm)?.progress === progress)
        ordersBeingSent.delete(orderForm);
      progress.set({ status: isPlaced ? 'placed' : 'idle' });
      if (isPlaced) advanceBooking.clearTextTransState?.();
    };

    if (isMultiple) {
      const collected = AppStore.getState().bookings.localBookings;
      actions.createMultipleBooking(
        { bookings: [...collected, order], same_translator: isSameTranslator, onFinish },
        callback.clearState ?? advanceBooking.clearState,
      );
      return;
    }
    const request: OrderRequest = { ...order, onFinish };
    if (isRecurring) {
      const { recurring_dates } = validationResponse;
      actions.createRecurringBooking({ ...request, recurring_dates });
    } else if (Config.ENV === 'PELMARAPP' && booking.is_immediate) {
      Router.pop();
      startConfirmBooking(request);
    } else actions.createBooking(request, isBookingForCollegue);
  };

  const submit = () => {
    // Ignore a double tap, and an order that is still being sent after the user has left this
    // screen and opened it again.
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
