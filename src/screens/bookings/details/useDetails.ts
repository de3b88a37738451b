import { NavigationContext } from '@react-navigation/native';
import { use, useEffect, useEffectEvent, useReducer, useRef, useState } from 'react';
import { useLoadFailure } from '@/components';
import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { hasFields } from '@/core/hasFields';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { BookingRules, mayHaveReports } from '@/store/bookings/rules';
import { BookingApi } from '@/store/bookings/services';
import { asAssigned } from '@/store/bookings/services/lists';
import { settled } from '@/store/kit';
import { useActions, useStore } from '@/store/kit/useStore';
import { emptyExtras, type Extras } from './details';

/**
 * The booking as it is known by now. What the opener's list had asked for and a single record lacks,
 * such as the times that a customer offers, stays; of two records of this booking the later one holds.
 */
export function useLatestBooking(opened: Booking): Booking {
  const loaded = useStore(({ bookings }) => bookings.bookingDetails);
  const [known, setKnown] = useState({ booking: opened, opened, loaded });
  if (opened === known.opened && loaded === known.loaded) return known.booking;

  const isOfThis = loaded !== known.loaded && loaded?.id === opened.id;
  const booking = {
    ...known.booking,
    ...(opened !== known.opened && opened),
    ...(isOfThis && asAssigned(loaded)),
  };
  setKnown({ booking, opened, loaded });
  return booking;
}

/**
 * Fetches a booking when its details open, and again when it may have become another: the lists were
 * loaded anew, for which something has happened here or on the other side, or somebody comes back from
 * a form that lay over it. What is known already can be read and used meanwhile: the spinner belongs
 * to what the user asked for. After a failure it gives the way to try again: a list's record lacks much,
 * such as the other languages that an offer asks for.
 */
export function useBookingRefresh(id: number) {
  const { getBookingDetailsByIdWithoutLoading, setLoading } = useActions(bookings);
  const { mine, offered } = useStore(({ bookings: { myBookings, potentialBookings } }) => ({
    mine: myBookings,
    offered: potentialBookings,
  }));
  const navigation = use(NavigationContext);
  const isOpen = useRef(false);
  const refresh = useEffectEvent(() => {
    if (isOpen.current && (navigation?.isFocused() ?? true))
      getBookingDetailsByIdWithoutLoading({ id });
  });

  useEffect(() => refresh(), [mine, offered]);
  useEffect(() => {
    let wasLeft = false;
    const ends = [
      navigation?.addListener('blur', () => (wasLeft = true)),
      navigation?.addListener('focus', () => {
        if (wasLeft) refresh();
      }),
    ];
    return () => ends.forEach((end) => end?.());
  }, [navigation]);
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

type Question = () => Promise<Partial<Extras>>;

const settingsOf = (booking: Booking): [expenses: Question | false, salary: Question] => [
  mayHaveReports(booking) &&
    (async () => ({
      exepenseSettings: (await BookingApi.expenseSettings(booking.id)).invoices_setting ?? {},
    })),
  async () => ({
    salarySettings: (await BookingApi.salarySettings(booking.id)).salaries_setting ?? null,
  }),
];

const questionsAbout = (booking: Booking): (Question | false)[] => {
  const { id } = booking;
  const { isCustomer } = AppStore.getState().user;
  const isCostShown = Config.SHOW_COST_OR_EARNING !== 'false';
  return [
    !isCustomer &&
      mayHaveReports(booking) &&
      (async () => {
        const items = await BookingApi.salaryItems(id);
        const fee = items.find(({ type }) => type === 'inconvenience-travel-time-fee');
        return { inconvenienceTime: fee?.quantity ?? null };
      }),
    isCostShown &&
      (async () => {
        const { sum } = await (isCustomer ? BookingApi.invoicePreview : BookingApi.salaryPreview)(
          id,
        );
        return { costingOrEarning: Math.max(0, Number(sum) || 0) };
      }),
    async () => {
      const issueFiles = await BookingApi.bookingIssueFiles(booking);
      return hasFields(issueFiles) ? { issueFiles } : {};
    },
  ];
};

/** The settings by which there is most to report. */
const allPaid = {
  expense_setting: { pay_expenses: true },
  travel_setting: { pay_travel_time: true },
};

/** What comes one after the other within it is shown in one go: rows must not jump at each answer. */
const TOGETHER = 300;

/**
 * What else there is to know about a booking, as it arrives; a part that fails stays out, but for what pays.
 * It is asked anew with each change of the booking: a longer one pays more, and only about one that is over
 * there is anything to report.
 */
export function useBookingExtras(booking: Booking): Extras {
  const [extras, setExtras] = useState({ ...emptyExtras, isAwaited: true });
  const ask = useEffectEvent(() => {
    const [expenses, salary] = settingsOf(booking);
    const { showCosting, showExpense, showEditTravelTime2 } = BookingRules;
    return {
      questions: [expenses, salary, ...questionsAbout(booking)].filter((each) => each !== false),
      /** Those without which a button may be missing. */
      needed: [
        (showCosting(booking) || showExpense(booking, allPaid)) && expenses,
        showEditTravelTime2(booking, allPaid) && salary,
      ],
    };
  });
  const { id, updated_at } = booking;
  const hasReports = mayHaveReports(booking);
  const [turn, askAgain] = useReducer((turns: number) => turns + 1, 0);
  useEffect(() => {
    let arrived: Partial<Extras> = {};
    let timer: ReturnType<typeof setTimeout> | undefined;
    let isShown = true;
    const show = () => {
      const found = arrived;
      arrived = {};
      timer = undefined;
      setExtras((known) => ({ ...known, ...found }));
    };
    const { questions, needed } = ask();
    let open = questions.length;
    for (const question of questions)
      void settled(question)().then((found) => {
        if (!isShown) return;
        if (found.ok) Object.assign(arrived, found.answer);
        else if (needed.includes(question)) arrived.askAgain = askAgain;
        open -= 1;
        if (!open) arrived.isAwaited = false;
        timer ??= setTimeout(show, TOGETHER);
      });
    return () => {
      isShown = false;
      clearTimeout(timer);
      // Also the pay: it is that of the booking as it was.
      setExtras((known) => ({ ...known, askAgain: null, costingOrEarning: 0, isAwaited: true }));
    };
  }, [id, updated_at, hasReports, turn]);
  return extras;
}
