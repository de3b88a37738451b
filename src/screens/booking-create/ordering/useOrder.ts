import { useState } from 'react';
import { AppStore } from '@/core/appStore';
import { askFirst } from '@/core/askFirst';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { askToUpdate, isTooOld } from '@/store/app/updates';
import { bookings } from '@/store/bookings';
import type { BookingOrder } from '@/store/bookings/forms';
import { BookingRules } from '@/store/bookings/rules';
import { useActions } from '@/store/kit/useStore';
import { warnIfEndBeforeStart } from '../parts/order';
import { useOnOrderPlaced } from '../parts/onOrderPlaced';
import {
  matchesOrder,
  refreshDefaultTimes,
  newOrder,
  createOrderForm,
  toOrderRequest,
  type Kind,
  type NewOrderFields,
  type NewOrderForm,
  type Prefills,
} from './newOrder';

export type Submit = (way?: {
  /** The order waits in the list for others. */
  isAdd?: boolean;
}) => void;

/** The form of an order, which lasts as long as the screen, and the way on from it. */
export function useOrder(
  kind: Kind | null,
  /** What every new one starts with. */
  usual: Partial<NewOrderFields> = {},
  prefills?: Prefills,
) {
  const [form, setForm] = useState(() =>
    createOrderForm({ ...newOrder(kind, prefills), ...usual }),
  );
  const nextOrder: NextOrder = (changes) => ({ ...newOrder(kind), ...usual, ...changes });
  // Another form rather than an emptied one: its confirmation still shows the last while it closes.
  const startAnew: StartAnew = (changes) => setForm(createOrderForm(nextOrder(changes)));
  /** Once the order was placed. Whoever went back meanwhile may have begun the next one, which stays. */
  const finish: StartAnew = (changes) => {
    const fields = form.get();
    if (fields.sent && matchesOrder(fields, fields.sent)) startAnew(changes);
  };
  useOnOrderPlaced(() => form.get().sent, finish);
  return { form, submit: useSubmit(form, nextOrder, startAnew, finish) };
}

type NextOrder = (changes?: Partial<NewOrderFields>) => NewOrderFields;
type StartAnew = (changes?: Partial<NewOrderFields>) => void;

/** Sends the order to its confirmation; what is missing is said beside its field instead. */
const useSubmit = (
  form: NewOrderForm,
  nextOrder: NextOrder,
  startAnew: StartAnew,
  finish: StartAnew,
): Submit => {
  const { validateBooking, createMultipleBooking, setLoading } = useActions(bookings);

  /** Of several, the last may have been added like the others. What was begun since isn't dropped unasked. */
  const orderOthers = (others: BookingOrder[]) => {
    const fields = form.get();
    const { isSameTranslator, isDayChosen, isTimeChosen, kind } = fields;
    const order = () =>
      createMultipleBooking({ bookings: others, same_translator: isSameTranslator }, () =>
        startAnew(),
      );
    const empty = toOrderRequest(nextOrder({ kind }), AppStore.getState().user.tenant);
    if (!isDayChosen && !isTimeChosen && matchesOrder(fields, empty)) order();
    else askFirst(get('ORDER_ONLY_OTHERS'), order);
  };

  return async ({ isAdd = false } = {}) => {
    refreshDefaultTimes(form);
    const fields = form.get();
    const { kind, isSameTranslator } = fields;
    const { user, bookings: state } = AppStore.getState();
    if (form.missingIn(fields).length) {
      const others = kind === 'multiple' && !isAdd ? state.localBookings : [];
      return others.length ? orderOthers(others) : form.setTried(true);
    }
    if (warnIfEndBeforeStart(fields)) return;

    const data = toOrderRequest(fields, user.tenant);
    CrashReporter.logScreenWithAction(
      `Validate Booking - Is Emergency: ${data.is_immediate}; type: ${data.type}`,
    );
    if (!data.is_immediate && BookingRules.isBookingMoreThan72hours(fields.dueDate)) {
      const scene = Router.currentScene();
      setLoading(true);
      const mustUpdate = await isTooOld();
      setLoading(false);
      if (mustUpdate) return askToUpdate();
      // Whoever has left the form meanwhile doesn't order.
      if (Router.uncoveredScene() !== scene) return;
    }

    form.set({ sent: data });
    const draft = { data, form };
    if (kind === 'immediate') validateBooking(draft);
    else
      validateBooking(draft, {
        isAdd,
        isMultiple: kind === 'multiple',
        isSameTranslator,
        isRecurring: kind === 'recurring',
        isBookingForCollegue: kind === 'colleague',
        callback: {
          clearNormalBookingStates: () => startAnew({ kind, isSameTranslator }),
          clearState: () => finish(),
        },
      });
  };
};
