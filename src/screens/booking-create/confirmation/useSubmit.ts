import { NavigationContext } from '@react-navigation/native';
import { use, useEffect } from 'react';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { module as bookings } from '@/store/bookings';
import type { BookingOrder, OrderForm } from '@/store/bookings/forms';
import type { BookingsState } from '@/store/bookings/state';
import { useActions } from '@/store/kit/useStore';
import { module as languageLine } from '@/store/languageLine';
import { finishTyping, isSmsNumber } from '../details/form';
import { waitingOrders } from '../parts/waitingOrders';
import type { ConfirmationForm, ConfirmationProps } from './fields';
import { requestOf } from './request';

/** Leaves an order that was placed while another scene lay over it: from here it would be placed again. */
const useLeaving = (form: ConfirmationForm) => {
  const navigation = use(NavigationContext);
  useEffect(
    () => navigation?.addListener('focus', () => void (form.get().isPlaced && Router.pop())),
    [navigation, form],
  );
};

/** Orders what was confirmed, or puts it to the others that wait. `sayMissing` shows what it still lacks. */
export const useSubmit = (
  props: ConfirmationProps,
  form: ConfirmationForm,
  sayMissing: () => void,
) => {
  const actions = useActions(bookings);
  const { startConfirmBooking } = useActions(languageLine);
  const { booking, rawData, validationResponse, advanceBooking = {} } = props;
  const { callback = {} } = advanceBooking;
  useLeaving(form);

  const addToOthers = (order: BookingOrder) => {
    const { localBookings } = AppStore.getState().bookings as BookingsState;
    const { written: _entered, ...shown } = rawData ?? {};
    form.set({ disableSubmit: true });
    callback.clearNormalBookingStates?.();
    actions.addLocalBooking([...localBookings, { ...order, rawData: shown } as BookingOrder]);
    Router.pop();
  };

  const place = (order: BookingOrder) => {
    form.set({ disableSubmit: true });
    const { isMultiple, isSameTranslator, isRecurring, isBookingForCollegue } = advanceBooking;
    const onFinish = () => {
      const { createBookingResult } = AppStore.getState().bookings as BookingsState;
      const isPlaced = !!createBookingResult && sent.includes(createBookingResult);
      form.set({ disableSubmit: isPlaced, isPlaced });
      // Whoever wrote the order may forget it only when it was taken.
      if (isPlaced) advanceBooking.clearTextTransState?.();
    };
    const request: OrderForm = {
      ...order,
      onFinish,
      ...(isRecurring && { recurring_dates: validationResponse.recurring_dates }),
    };
    const sent: BookingOrder[] = isMultiple ? [...waitingOrders(), order] : [request];
    if (isMultiple) {
      const done = callback.clearState ?? advanceBooking.clearState;
      actions.createMultipleBooking(
        { bookings: sent, same_translator: isSameTranslator, onFinish },
        done,
      );
    } else if (isRecurring) actions.createRecurringBooking(request);
    else if (Config.ENV === 'PELMARAPP' && booking.is_immediate) {
      Router.pop();
      startConfirmBooking(request);
    } else actions.createBooking(request, isBookingForCollegue);
  };

  return () => {
    if (form.get().disableSubmit || !finishTyping(form)) return;
    const fields = form.get();
    if (form.missingIn(fields).length) {
      form.set({ wasTried: true });
      return sayMissing();
    }
    const { is_immediate, type } = booking;
    CrashReporter.logScreenWithAction(
      `Create Booking - Is Emergency: ${is_immediate}; type: ${type}`,
    );
    if (fields.selectedNotificationType === 'sms' && !isSmsNumber(fields.sms))
      return showAlert(get('APP_NAME'), 'Invalid SMS Number');
    if (fields.selectedNotificationType === 'email') actions.setEmailsConfirmation(fields.emails);
    const order = requestOf(props, fields);
    if (advanceBooking.isAdd) addToOthers(order);
    else place(order);
  };
};
