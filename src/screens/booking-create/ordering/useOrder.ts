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
import { warnIfEndBeforeStart, warnIfTooSoon } from '../parts/orderTimes';
import { isEditedSinceSent } from '../parts/sentInput';
import { useOnOrderPlaced } from '../parts/useOnOrderPlaced';
import { refreshDefaultTimes } from './defaultTimes';
import {
  createOrderForm,
  newOrder,
  type Kind,
  type NewOrderFields,
  type Prefills,
} from './newOrder';
import { matchesOrder, toOrderRequest } from './orderRequest';

export type Submit = (options?: {
  /** Adds the order to a list instead of placing it. The orders in the list are placed together. */
  isAdd?: boolean;
}) => void;

type Options = {
  /** The name under which `useDraft` keeps the form. */
  subject: string;
  kind: Kind | null;
  /** Initial values of every order from this form. */
  defaults?: Partial<NewOrderFields>;
  /** Initial values of only the first order from this form, for example from a copied booking. */
  prefills?: Prefills;
};

export function useOrder({ subject, kind: initialKind, defaults, prefills }: Options) {
  const { validateBooking, createMultipleBooking, setLoading } = useActions(bookings);
  const initialFields = (copied?: Prefills): NewOrderFields => ({
    ...newOrder(initialKind, copied),
    ...defaults,
  });
  const { form, replaceForm } = useDraft(subject, () => createOrderForm(initialFields(prefills)));

  // Replace the form instead of clearing it: the confirmation screen still shows the old values
  // while it closes.
  const startNextOrder = (changes: Partial<NewOrderFields> = {}) => {
    const next = createOrderForm(initialFields());
    // Don't pass the changes as initial values: `useDraft` replaces initial values when it restores
    // a form, but keeps changes made with `set`.
    next.set(changes);
    replaceForm(next);
  };

  /**
   * Empties the form after an order was placed. If the customer has edited it since sending the
   * order, keeps the input for the next order.
   */
  const startNextUnlessEdited = () => {
    const fields = form.get();
    if (fields.sent && matchesOrder(fields, fields.sent)) startNextOrder();
  };
  useOnOrderPlaced(() => form.get().sent, startNextUnlessEdited);

  /** Places only the orders collected so far. Asks first if the form contains another order. */
  const placeCollected = (collected: BookingOrder[]) => {
    const fields = form.get();
    const { isSameTranslator, isDayChosen, kind } = fields;
    const place = () =>
      createMultipleBooking({ bookings: collected, same_translator: isSameTranslator }, () =>
        startNextOrder(),
      );
    const emptyRequest = toOrderRequest({ ...initialFields(), kind });
    const isUntouched = !isDayChosen && matchesOrder(fields, emptyRequest);
    if (isUntouched) place();
    else askFirst(get('ORDER_ONLY_OTHERS'), place);
  };

  /**
   * Returns false if the app is too old, and asks the user to update it. Also returns false if the
   * user has left the form meanwhile.
   */
  const checkAppVersion = async () => {
    const scene = Router.currentScene();
    setLoading(true);
    const mustUpdate = await isTooOld();
    setLoading(false);
    if (mustUpdate) askToUpdate();
    return !mustUpdate && Router.uncoveredScene() === scene;
  };

  /** Marks missing fields, or opens the confirmation screen. */
  const submit: Submit = async ({ isAdd = false } = {}) => {
    refreshDefaultTimes(form);
    const fields = form.get();
    const { kind, isSameTranslator } = fields;
    if (form.missingIn(fields).length) {
      const { localBookings } = AppStore.getState().bookings;
      const placesCollected = kind === 'multiple' && !isAdd && localBookings.length > 0;
      return placesCollected ? placeCollected(localBookings) : form.setShowsMissing(true);
    }
    if (warnIfEndBeforeStart(fields)) return;

    const data = toOrderRequest(fields);
    if (data.time_slots && warnIfTooSoon(fields)) return;
    CrashReporter.logScreenWithAction(
      `Validate Booking - Is Emergency: ${data.is_immediate}; type: ${data.type}`,
    );
    const isFarAhead = !data.is_immediate && BookingRules.isBookingMoreThan72hours(fields.dueDate);
    if (isFarAhead && !(await checkAppVersion())) return;

    form.set({ sent: data });
    const draft = { data, form };
    if (kind === 'immediate')
      return void validateBooking({ ...draft, isEdited: isEditedSinceSent(form) });
    validateBooking(draft, {
      isAdd,
      isMultiple: kind === 'multiple',
      isSameTranslator,
      isRecurring: kind === 'recurring',
      isBookingForCollegue: kind === 'colleague',
      callback: {
        clearNormalBookingStates: () => startNextOrder({ kind, isSameTranslator }),
        clearState: startNextUnlessEdited,
      },
    });
  };
  return { form, submit };
}
