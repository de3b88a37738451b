import { AppStore } from '@/core/appStore';
import { askFirst } from '@/core/askFirst';
import { CrashReporter } from '@/core/crashReporter';
import { Router } from '@/core/router';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { askToUpdate, isTooOld } from '@/store/app/updates';
import { bookings } from '@/store/bookings';
import type { BookingOrder } from '@/store/bookings/forms';
import { BookingRules } from '@/store/bookings/rules';
import { useActions } from '@/store/kit/useStore';
import type { UserState } from '@/store/user/face';
import { momentAt } from '../parts/times';
import { waitingOrders } from '../parts/waitingOrders';
import { firstDayOf, keepUp, missingIn, type OrderFormRecord, type Prefills } from './fields';
import { durationOf, orderOf } from './order';

export type Submit = (way?: {
  /** The order waits in the list for others. */
  isAdd?: boolean;
}) => void;

type Ways = {
  prefills: Prefills;
  /** Empties the form for the next of several orders. */
  renew: () => void;
  /** Starts from the beginning. */
  startAnew: () => void;
};

/** Sends the order to its confirmation; what is missing is said beside its field instead. */
export const useSubmit = (form: OrderFormRecord, { prefills, renew, startAnew }: Ways): Submit => {
  const { validateBooking, createMultipleBooking, setLoading } = useActions(bookings);

  /** Of several, the last may have been added like the others. What was begun since isn't dropped unasked. */
  const orderOthers = (others: BookingOrder[]) => {
    const { isSameTranslator, isTimeChosen } = form.get();
    const order = () =>
      createMultipleBooking({ bookings: others, same_translator: isSameTranslator }, startAnew);
    if (isTimeChosen) askFirst(get('ORDER_ONLY_OTHERS'), order);
    else order();
  };

  return async ({ isAdd = false } = {}) => {
    keepUp(form);
    const fields = form.get();
    const { kind, isSameTranslator } = fields;
    if (missingIn(fields).length) {
      const others = kind === 'multiple' && !isAdd ? waitingOrders() : [];
      return others.length ? orderOthers(others) : form.set({ wasTried: true });
    }
    const duration = durationOf(fields);
    if (duration <= 0) {
      const fault = duration ? 'INPUT_END_TIME_MORE_THAN_START_TIME' : 'INPUT_END_TIME_SAME_ERROR';
      return showAlert(get('APP_NAME'), get(fault));
    }

    const { tenant } = AppStore.getState().user as UserState;
    const draft = orderOf(fields, tenant, prefills);
    const { type, is_immediate } = draft.data;
    CrashReporter.logScreenWithAction(
      `Validate Booking - Is Emergency: ${is_immediate}; type: ${type}`,
    );

    const firstDay = momentAt(firstDayOf(fields), '00:00').toDate();
    if (!is_immediate && BookingRules.isBookingMoreThan72hours(firstDay)) {
      const scene = Router.currentScene();
      setLoading(true);
      const mustUpdate = await isTooOld();
      setLoading(false);
      if (mustUpdate) return askToUpdate();
      // Whoever has left the form meanwhile doesn't order.
      if (Router.uncoveredScene() !== scene) return;
    }

    form.set({ sent: draft.data });
    if (kind === 'immediate') validateBooking(draft);
    else
      validateBooking(draft, {
        isAdd,
        isMultiple: kind === 'multiple',
        isSameTranslator,
        isRecurring: kind === 'recurring',
        isBookingForCollegue: kind === 'colleague',
        callback: { clearNormalBookingStates: renew, clearState: startAnew },
      });
  };
};
