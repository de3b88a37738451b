import { useEffect, useEffectEvent, useReducer, useState } from 'react';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { hasFields } from '@/core/hasFields';
import type { Booking, InvoiceSetting, SalarySetting, StoredFile } from '@/store/bookings/records';
import { BookingRules, mayHaveReports } from '@/store/bookings/rules';
import { BookingApi } from '@/store/bookings/services';
import { settled } from '@/store/kit';

/** The defaults of the data that the details screen loads besides the booking. */
export const emptyExtras = {
  /**
   * Whether the data is being loaded. Meanwhile, rows that will probably appear show a placeholder.
   */
  isLoading: false,
  /**
   * Sends the requests again. Null, unless a request has failed that decides which buttons are
   * shown.
   */
  retry: null as (() => void) | null,
  issueFiles: [] as StoredFile[],
  exepenseSettings: {} as InvoiceSetting,
  salarySettings: null as SalarySetting | null,
  /** The hours of travel at inconvenient times, for which the interpreter gets a fee. */
  inconvenienceTime: null as number | string | null,
  /** The customer's costs, or the interpreter's earnings. 0 until they are known. */
  costingOrEarning: 0,
};

export type Extras = typeof emptyExtras;

type ExtraRequest = {
  load: () => Promise<Partial<Extras>>;
  isUsed: boolean;
  /** If this request fails, offer to retry it: without the data, buttons may be missing. */
  isRequired?: boolean;
};

/**
 * Used before the real settings are loaded. Assumes that expenses and travel time are paid, to find
 * out whether their buttons could appear.
 */
const everythingPaid = {
  expense_setting: { pay_expenses: true },
  travel_setting: { pay_travel_time: true },
};

function extraRequests(booking: Booking): ExtraRequest[] {
  const { id } = booking;
  const { isCustomer } = AppStore.getState().user;
  const { showCosting, showExpense, showEditTravelTime2 } = BookingRules;
  const hasReports = mayHaveReports(booking);
  return [
    {
      isUsed: hasReports,
      isRequired: showCosting(booking) || showExpense(booking, everythingPaid),
      async load() {
        const { invoices_setting } = await BookingApi.expenseSettings(id);
        return { exepenseSettings: invoices_setting ?? {} };
      },
    },
    {
      isUsed: true,
      isRequired: showEditTravelTime2(booking, everythingPaid),
      async load() {
        const { salaries_setting } = await BookingApi.salarySettings(id);
        return { salarySettings: salaries_setting ?? null };
      },
    },
    {
      isUsed: hasReports && !isCustomer,
      async load() {
        const items = await BookingApi.salaryItems(id);
        const fee = items.find(({ type }) => type === 'inconvenience-travel-time-fee');
        return { inconvenienceTime: fee?.quantity ?? null };
      },
    },
    {
      isUsed: Config.SHOW_COST_OR_EARNING !== 'false',
      async load() {
        const loadPreview = isCustomer ? BookingApi.invoicePreview : BookingApi.salaryPreview;
        const { sum } = await loadPreview(id);
        return { costingOrEarning: Math.max(0, Number(sum) || 0) };
      },
    },
    {
      isUsed: true,
      async load() {
        const issueFiles = await BookingApi.bookingIssueFiles(booking);
        return hasFields(issueFiles) ? { issueFiles } : {};
      },
    },
  ];
}

/** Responses within this time are shown together, so that the rows don't move with each of them. */
const RENDER_DELAY_MS = 300;

/**
 * Loads data that the booking itself doesn't contain, such as its price. Reloads it when the
 * booking changes, and when the screen gets a new record (`opened`), for example after a report.
 */
export function useBookingExtras(booking: Booking, opened: Booking): Extras {
  const [extras, setExtras] = useState({ ...emptyExtras, isLoading: true });
  const [retryCount, retry] = useReducer((count: number) => count + 1, 0);
  const getRequests = useEffectEvent(() => extraRequests(booking).filter(({ isUsed }) => isUsed));
  const { id, updated_at, text_translation } = booking;
  const hasReports = mayHaveReports(booking);
  useEffect(() => {
    let received: Partial<Extras> = {};
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isOutdated = false;
    const showReceived = () => {
      const changes = received;
      received = {};
      timer = undefined;
      setExtras((current) => ({ ...current, ...changes }));
    };
    const requests = getRequests();
    let runningCount = requests.length;
    for (const { load, isRequired } of requests)
      void settled(load)().then((result) => {
        if (isOutdated) return;
        if (result.ok) Object.assign(received, result.data);
        else if (isRequired) received.retry = retry;
        runningCount -= 1;
        if (runningCount === 0) received.isLoading = false;
        timer ??= setTimeout(showReceived, RENDER_DELAY_MS);
      });
    return () => {
      isOutdated = true;
      clearTimeout(timer);
      // Remove the old costs: they may be wrong for the changed booking.
      setExtras((current) => ({ ...current, retry: null, costingOrEarning: 0, isLoading: true }));
    };
  }, [id, updated_at, text_translation?.cost, hasReports, opened, retryCount]);
  return extras;
}
