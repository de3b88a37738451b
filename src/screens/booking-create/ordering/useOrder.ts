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
import { warnIfEndBeforeStart } from '../parts/orderTimes';
import { useOnOrderPlaced } from '../parts/useOnOrderPlaced';
import {
  matchesOrder,
  refreshDefaultTimes,
  newOrder,
  createOrderForm,
  toOrderRequest,
  type Kind,
  type NewOrderFields,
  type Prefills,
} from './newOrder';

export type Submit = (options?: {
  /** Collects the order, to be placed together with others. */
  isAdd?: boolean;
}) => void;

/** The form of an order, and the function that submits it. */
export function useOrder(
  /** The name under which `useDraft` keeps the form. */
  subject: string,
  initialKind: Kind | null,
  /** Initial values of every new order. */
  defaults: Partial<NewOrderFields> = {},
  prefills?: Prefills,
) {
  const { validateBooking, createMultipleBooking, setLoading } = useActions(bookings);
  const newFields = (copied?: Prefills): NewOrderFields => ({
    ...newOrder(initialKind, copied),
    ...defaults,
  });
  const { form, replaceForm } = useDraft(subject, () => createOrderForm(newFields(prefills)));

  // Create a new form instead of clearing this one: the confirmation still shows the old values
  // while it closes.
  const startNextOrder = (changes: Partial<NewOrderFields> = {}) => {
    const next = createOrderForm(newFields());
    // Set the changes after creating the form: when the draft is restored, its initial values are
    // reset, and only values that were set later are kept.
    next.set(changes);
    replaceForm(next);
  };
  /**
   * Called when the order was placed. Keeps the form if the customer has edited it since: then it
   * is already the next order.
   */
  const finish = () => {
    const fields = form.get();
    if (fields.sent && matchesOrder(fields, fields.sent)) startNextOrder();
  };
  useOnOrderPlaced(() => form.get().sent, finish);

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
    const isUntouched =
      !isDayChosen && matchesOrder(fields, toOrderRequest({ ...newFields(), kind }));
    if (isUntouched) order();
    else askFirst(get('ORDER_ONLY_OTHERS'), order);
  };

  /** Marks missing fields, or sends the order to its confirmation. */
  const submit: Submit = async ({ isAdd = false } = {}) => {
    refreshDefaultTimes(form);
    const fields = form.get();
    const { kind, isSameTranslator } = fields;
    if (form.missingIn(fields).length) {
      const { localBookings } = AppStore.getState().bookings;
      const hasCollected = kind === 'multiple' && !isAdd && localBookings.length > 0;
      return hasCollected ? orderCollected(localBookings) : form.setTried(true);
    }
    if (warnIfEndBeforeStart(fields)) return;

    const data = toOrderRequest(fields);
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
          clearState: finish,
        },
      });
  };
  return { form, submit };
}
