import { useEffect, useEffectEvent, useReducer, useRef, useState } from 'react';
import { useIsInFront, useLoadFailure, useSceneEvent } from '@/components';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { hasFields } from '@/core/hasFields';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { BookingRules, mayHaveReports } from '@/store/bookings/rules';
import { BookingApi } from '@/store/bookings/services';
import { asAssigned } from '@/store/bookings/listHelpers';
import { settled } from '@/store/kit';
import { useActions, useStore } from '@/store/kit/useStore';
import { emptyExtras, type Extras } from './details';

/**
 * The latest data of a booking: the record that opened the details, updated by every response about
 * it. Fields that only the list's record has, such as the possible times, are kept.
 */
export function useLatestBooking(opened: Booking): Booking {
  const loaded = useStore(({ bookings }) => bookings.bookingDetails);
  const [known, setKnown] = useState({ booking: opened, opened, loaded });
  if (opened === known.opened && loaded === known.loaded) return known.booking;

  const isSameBooking = loaded !== known.loaded && loaded?.id === opened.id;
  const booking = {
    ...known.booking,
    ...(opened !== known.opened && opened),
    ...(isSameBooking && asAssigned(loaded)),
  };
  setKnown({ booking, opened, loaded });
  return booking;
}

/**
 * Loads a booking when its details open, and reloads it when it may have changed: after the lists
 * have been reloaded, and when the user returns from a screen that covered the details. Shows no
 * spinner, as the data that is already there can be used meanwhile.
 *
 * Returns a function to retry if the last request failed, otherwise `false`.
 */
export function useBookingRefresh(id: number) {
  const { getBookingDetailsByIdWithoutLoading, setLoading } = useActions(bookings);
  const { mine, offered } = useStore(({ bookings: { myBookings, potentialBookings } }) => ({
    mine: myBookings,
    offered: potentialBookings,
  }));
  const isInFront = useIsInFront();
  const isOpen = useRef(false);
  const wasLeft = useRef(false);
  const refresh = () => {
    if (isOpen.current && isInFront()) getBookingDetailsByIdWithoutLoading({ id });
  };

  const refreshWithLists = useEffectEvent(refresh);
  useEffect(() => refreshWithLists(), [mine, offered]);
  useSceneEvent('blur', () => {
    wasLeft.current = true;
  });
  useSceneEvent('focus', () => {
    if (wasLeft.current) refresh();
  });
  useEffect(() => {
    isOpen.current = true;
    getBookingDetailsByIdWithoutLoading({ id });
    return () => {
      isOpen.current = false;
      setLoading(false);
    };
  }, [getBookingDetailsByIdWithoutLoading, setLoading, id]);
  const hasFailed = !!useLoadFailure('GET_BOOKING_DETAILS_BY_ID_NO_LOADING');
  return hasFailed && (() => getBookingDetailsByIdWithoutLoading({ id }));
}

type ExtraRequest = {
  load: () => Promise<Partial<Extras>>;
  /** Whether the data is needed for this booking and user. */
  isUsed: boolean;
  /** Whether buttons may be missing without the data. If so, a failed request offers a retry. */
  isRequired?: boolean;
};

/**
 * Settings that allow every report. Used to find out whether a button could appear once the real
 * settings are loaded.
 */
const allPaid = {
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
      isRequired: showCosting(booking) || showExpense(booking, allPaid),
      async load() {
        const { invoices_setting } = await BookingApi.expenseSettings(id);
        return { exepenseSettings: invoices_setting ?? {} };
      },
    },
    {
      isUsed: true,
      isRequired: showEditTravelTime2(booking, allPaid),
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

/** Responses within this time are shown together, so that the rows don't jump with each of them. */
const RENDER_DELAY_MS = 300;

/**
 * Loads the data that the details show besides the booking. Reloads it when the booking changes (a
 * longer booking pays more, for example), and when `opened` is a new record: then a report was
 * saved.
 */
export function useBookingExtras(booking: Booking, opened: Booking): Extras {
  const [extras, setExtras] = useState({ ...emptyExtras, isLoading: true });
  const [retryCount, retry] = useReducer((count: number) => count + 1, 0);
  const getRequests = useEffectEvent(() => extraRequests(booking).filter(({ isUsed }) => isUsed));
  const { id, updated_at } = booking;
  const hasReports = mayHaveReports(booking);
  useEffect(() => {
    let received: Partial<Extras> = {};
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isCurrent = true;
    const show = () => {
      const changes = received;
      received = {};
      timer = undefined;
      setExtras((before) => ({ ...before, ...changes }));
    };
    const requests = getRequests();
    let runningCount = requests.length;
    for (const { load, isRequired } of requests)
      void settled(load)().then((result) => {
        if (!isCurrent) return;
        if (result.ok) Object.assign(received, result.data);
        else if (isRequired) received.retry = retry;
        runningCount -= 1;
        if (runningCount === 0) received.isLoading = false;
        timer ??= setTimeout(show, RENDER_DELAY_MS);
      });
    return () => {
      isCurrent = false;
      clearTimeout(timer);
      // Remove the old costs: they may be wrong for the changed booking.
      setExtras((before) => ({ ...before, retry: null, costingOrEarning: 0, isLoading: true }));
    };
  }, [id, updated_at, hasReports, opened, retryCount]);
  return extras;
}
