/*
 * Sends a confirmed booking to the store, using the confirmation form itself as the record of
 * progress. The returned function stops if `disableSubmit` is set; otherwise it checks the fields,
 * sets that flag, builds the order with `requestOf` and either adds it to the local bookings or
 * places it. When the store calls `onFinish`, the flag is released or kept depending on the
 * result, and `isPlaced` is written beside it. `useLeaving` reads `isPlaced` when the scene
 * regains focus.
 */
import { NavigationContext } from '@react-navigation/native';
import { use, useEffect } from 'react';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { bookings } from '@/store/bookings';
import type { BookingOrder, OrderForm } from '@/store/bookings/forms';
import type { BookingsState } from '@/store/bookings/state';
import { useActions } from '@/store/kit/useStore';
import { languageLine } from '@/store/languageLine';
import { refusesNumber } from '../details/form';
import { waitingOrders } from '../parts/waitingOrders';
import type { ConfirmationForm, ConfirmationProps } from './fields';
import { requestOf } from './request';

/** Leaves an order that was placed while another scene lay over it: from here it would be placed again. */
const useLeaving = (form: ConfirmationForm) => {
  const navigation = use(NavigationContext);
  // The form is read when the event comes, not when the listener is registered, so an order placed
  // in between is noticed.
  useEffect(
    () => navigation?.addListener('focus', () => void (form.get().isPlaced && Router.pop())),
    [navigation, form],
  );
};

/** Orders what was confirmed, or puts it to the others that wait. */
export const useSubmit = (props: ConfirmationProps, form: ConfirmationForm) => {
  const actions = useActions(bookings);
  const { startConfirmBooking } = useActions(languageLine);
  const { booking, rawData, validationResponse, advanceBooking = {} } = props;
  const { callback = {} } = advanceBooking;
  useLeaving(form);

  const addToOthers = (order: BookingOrder) => {
    const { localBookings } = AppStore.getState().bookings as BookingsState;
    // `written` is taken out of the raw data before the order is stored with the rest. If there is
    // no raw data, the stored order gets an empty object.
    const { written: _entered, ...shown } = rawData ?? {};
    callback.clearNormalBookingStates?.();
    actions.addLocalBooking([...localBookings, { ...order, rawData: shown } as BookingOrder]);
    Router.pop();
  };

  const place = (order: BookingOrder) => {
    const { isMultiple, isSameTranslator, isRecurring, isBookingForCollegue } = advanceBooking;
    const onFinish = () => {
      const { createBookingResult: placed } = AppStore.getState().bookings as BookingsState;
      // `includes` compares by identity, so only the objects sent from here count as placed. With
      // no result in the store `isPlaced` is false, and the button is released for another try.
      const isPlaced = !!placed && [request, ...several].includes(placed);
      form.set({ disableSubmit: isPlaced, isPlaced });
      // Whoever wrote the order may forget it only when it was taken.
      if (isPlaced) advanceBooking.clearTextTransState?.();
    };
    const { recurring_dates } = validationResponse;
    // Unless the booking recurs, the spread adds nothing, so the request has no `recurring_dates`
    // key at all.
    const request: OrderForm = { ...order, onFinish, ...(isRecurring && { recurring_dates }) };
    const several = isMultiple ? [...waitingOrders(), order] : [];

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

  return () => {
    const fields = form.get();
    if (fields.disableSubmit) return;
    const { is_immediate, type } = booking;
    CrashReporter.logScreenWithAction(
      `Create Booking - Is Emergency: ${is_immediate}; type: ${type}`,
    );
    if (refusesNumber(fields)) return;
    if (fields.selectedNotificationType === 'email') actions.setEmailsConfirmation(fields.emails);
    // This comes after the number check, since a refused form must stay open to a second attempt,
    // and before the order is sent, so that a quick second tap finds the flag set.
    form.set({ disableSubmit: true });
    const order = requestOf(props, fields);
    if (advanceBooking.isAdd) addToOthers(order);
    else place(order);
  };
};
