/*
 * Turns a confirmed booking into a store action and keeps one confirmation screen from sending it
 * twice. `submit` checks the entered fields, blocks further taps and lets `completeOrder` build
 * the order, which then either joins the local bookings or goes to `place`. `place` hands the
 * store an `onFinish` callback, which learns from `createBookingResult` in the store whether this
 * order was taken. Refs hold what the handlers must read at once, while `isSent` mirrors `isBusy`
 * for rendering.
 */
import { NavigationContext } from '@react-navigation/native';
import { use, useEffect, useRef, useState } from 'react';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { bookings } from '@/store/bookings';
import type { BookingOrder, OrderForm as SentForm } from '@/store/bookings/forms';
import { useActions } from '@/store/kit/useStore';
import { languageLine } from '@/store/languageLine';
import { refusesNumber } from '../parts/order';
import { completeOrder, openConfirmation } from './completeOrder';
import type { ConfirmationProps } from './contract';
import { questionsFor } from './Questions';

/** The form of a confirmation, and its end: the order is placed, or put to the others that wait. */
export const usePlacing = (props: ConfirmationProps) => {
  // Questions and form are built once, on the first render, so later renders don't discard what
  // the user has entered.
  const [questions] = useState(() => questionsFor(props, props.form?.get()));
  const [form] = useState(() =>
    openConfirmation(props, questions, AppStore.getState().user.userDetails),
  );
  const [isSent, setSent] = useState(false);
  // A second tap may come before the button is drawn anew.
  const isBusy = useRef(false);
  const isPlaced = useRef(false);
  const actions = useActions(bookings);
  const { startConfirmBooking } = useActions(languageLine);
  const { booking, validationResponse, advanceBooking = {} } = props;
  const { callback = {} } = advanceBooking;

  // An order that was placed while another scene lay over it would be placed again from here.
  const navigation = use(NavigationContext);
  // `addListener` returns its unsubscribe function, which the effect passes on as its cleanup.
  // Without a navigation context nothing is registered.
  useEffect(
    () => navigation?.addListener('focus', () => void (isPlaced.current && Router.pop())),
    [navigation],
  );

  const addToOthers = (order: BookingOrder) => {
    callback.clearNormalBookingStates?.();
    actions.addLocalBooking([...AppStore.getState().bookings.localBookings, order]);
    Router.pop();
  };

  const place = (order: BookingOrder) => {
    const { isMultiple, isSameTranslator, isRecurring, isBookingForCollegue } = advanceBooking;
    const onFinish = () => {
      const placed = AppStore.getState().bookings.createBookingResult;
      // The comparison is by identity: `request` and the members of `several` are the objects
      // handed to the store, so a result left there by another order doesn't count. A copy of the
      // order would not match either.
      isPlaced.current = !!placed && [request, ...several].includes(placed);
      isBusy.current = isPlaced.current;
      setSent(isPlaced.current);
      // Whoever wrote the order may forget it only when it was taken.
      if (isPlaced.current) advanceBooking.clearTextTransState?.();
    };
    const { recurring_dates } = validationResponse;
    const request: SentForm = { ...order, onFinish, ...(isRecurring && { recurring_dates }) };
    // With two local bookings this holds three orders. They carry no `onFinish` from here, so it
    // is passed beside them.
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
    if (isBusy.current) return;
    CrashReporter.logScreenWithAction(
      `Create Booking - Is Emergency: ${booking.is_immediate}; type: ${booking.type}`,
    );
    if (refusesNumber(fields)) return;
    if (fields.selectedNotificationType === 'email') actions.setEmailsConfirmation(fields.emails);
    // Set only after the number has been accepted, so that a refused form can be submitted again.
    // When the order just joins the others it stays set, because that path leaves the screen and
    // has no `onFinish`.
    isBusy.current = true;
    setSent(true);
    const order = completeOrder(props, questions, fields);
    if (advanceBooking.isAdd) addToOthers(order);
    else place(order);
  };

  return { form, questions, isSent, submit };
};
