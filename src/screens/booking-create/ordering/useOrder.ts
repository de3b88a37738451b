import { useDraft } from '@/components';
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

export type Submit = (options?: {
  /** Collects the order, to be placed together with others. */
  isAdd?: boolean;
}) => void;

/** The form of an order, and the function that submits it. */
export function useOrder(
  /** Names the form for `useDraft`. */
  subject: string,
  kind: Kind | null,
  /** Initial values of every new order. */
  defaults: Partial<NewOrderFields> = {},
  prefills?: Prefills,
) {
  const { form, replaceForm } = useDraft(subject, () =>
    createOrderForm({ ...newOrder(kind, prefills), ...defaults }),
  );
  const nextOrder: NextOrder = (changes) => ({ ...newOrder(kind), ...defaults, ...changes });
  // Create a new form instead of clearing this one: the confirmation still shows the old values
  // while it closes.
  const startNextOrder: StartNextOrder = (changes = {}) => {
    const next = createOrderForm(nextOrder());
    // Set the changes afterwards, and not as initial values: a restored draft takes its initial
    // values from a new order.
    next.set(changes);
    replaceForm(next);
  };
  /**
   * Called when the order was placed. Keeps the form if the customer has edited it since: then it
   * is already the next order.
   */
  const finish: StartNextOrder = (changes) => {
    const fields = form.get();
    if (fields.sent && matchesOrder(fields, fields.sent)) startNextOrder(changes);
  };
  useOnOrderPlaced(() => form.get().sent, finish);
  return { form, submit: useSubmit(form, nextOrder, startNextOrder, finish) };
}

type NextOrder = (changes?: Partial<NewOrderFields>) => NewOrderFields;
type StartNextOrder = (changes?: Partial<NewOrderFields>) => void;

/** Marks missing fields, or sends the order to its confirmation. */
const useSubmit = (
  form: NewOrderForm,
  nextOrder: NextOrder,
  startNextOrder: StartNextOrder,
  finish: StartNextOrder,
): Submit => {
  const { validateBooking, createMultipleBooking, setLoading } = useActions(bookings);

  /**
   * Places the collected orders without the one in the form. Asks first if something was entered
   * there.
   */
  const orderCollected = (collected: BookingOrder[]) => {
    const fields = form.get();
    const { isSameTranslator, isDayChosen, kind } = fields;
    const order = () =>
      createMultipleBooking({ bookings: collected, same_translator: isSameTranslator }, () =>
        startNextOrder(),
      );
    const empty = toOrderRequest(nextOrder({ kind }), AppStore.getState().user.tenant);
    if (!isDayChosen && matchesOrder(fields, empty)) order();
    else askFirst(get('ORDER_ONLY_OTHERS'), order);
  };

  return async ({ isAdd = false } = {}) => {
    refreshDefaultTimes(form);
    const fields = form.get();
    const { kind, isSameTranslator } = fields;
    const { user, bookings: state } = AppStore.getState();
    if (form.missingIn(fields).length) {
      const collected = kind === 'multiple' && !isAdd ? state.localBookings : [];
      return collected.length ? orderCollected(collected) : form.setTried(true);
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
      // Don't go on if the user has left the form meanwhile.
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
          clearNormalBookingStates: () => startNextOrder({ kind, isSameTranslator }),
          clearState: () => finish(),
        },
      });
  };
};
