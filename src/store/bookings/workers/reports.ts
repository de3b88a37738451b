import { call, delay, select } from 'redux-saga/effects';
import { AppStore } from '@/core/appStore';
import { minutesOf } from '@/core/clockTimes';
import { Config } from '@/core/config';
import { BookingStatus, BookingType } from '@/core/constants';
import type { Id } from '@/core/http/endpoints';
import { parsedError } from '@/core/http/serviceError';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { firstRecord } from '@/core/sharedHelpers';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import type {
  CombinedReport,
  CostingRequest,
  ExpenseChange,
  ExpenseReport,
  SessionEnd,
  SessionTimeReport,
  TravelReport,
  TravelTimeReport,
} from '../forms';
import type { Booking, Expense } from '../records';
import { BookingApi } from '../services';
import type { BookingsState } from '../state';
import {
  busy,
  closeForm,
  closeFormOf,
  type Delivery,
  sendOnce,
  fetchOwn,
  LATER,
  loading,
  openFetched,
  popFrom,
  put,
  quiet,
  sceneInFront,
  settled,
  showSuccess,
  tellSoon,
  warning,
} from '../../kit';
import { endings, past, reload, reloaded, reloading, reportOn, turn } from './single';

const { acceptSessionTime, customerEscaped, getBookingById, lastSession } = BookingApi;
const { salarySettings, sessionTime, translatorEscaped, updateSessionTime } = BookingApi;
const { editTravelTime, saveInconvenienceTime, sendTravelTime } = BookingApi;
const { addExpense, addExpenseAttachment, deleteExpenseAttachment, editExpense } = BookingApi;

/** Minutes that a session may take longer before the interpreter is asked about its time. */
const GRACE = 5;

/** Whether the booking holds what is reported, and not from before. */
const hasSessionTime = async (report: SessionTimeReport): Promise<boolean> => {
  const { booking: before, bookingId, session_time, break_minutes, comment } = report;
  const now = await getBookingById(bookingId);
  const isSame =
    now.status_id === BookingStatus.completed &&
    now.session_time?.slice(0, 5) === session_time.slice(0, 5) &&
    (break_minutes === null || break_minutes === now.break_minutes);
  const isNew =
    before?.status_id !== BookingStatus.completed ||
    (now.session_time_report_counter ?? 0) > (before.session_time_report_counter ?? 0);
  // Interpreters report it once. Who says the same again has nothing left to say.
  const isRepeated =
    !comment && AppStore.getState().user.isTranslator && !!now.translator_reported_session_time;
  return isSame && (isNew || isRepeated);
};

/** `says` tells one report from another. An end stays the same although its clock runs on. */
const sessionReport = (
  report: SessionTimeReport,
  says: unknown = [report.session_time, report.break_minutes, report.comment],
): Delivery => ({
  about: ['session', report.bookingId],
  says,
  send: () => updateSessionTime(report),
  find: () => hasSessionTime(report),
});

const isReport = (end: SessionEnd): end is SessionEnd & SessionTimeReport => !!end.session_time;

/** Whether the way to a meeting that just ended is to be reported. */
function* isTravelPaid({ id, type }: Booking): Generator<any, boolean, any> {
  const isTranslator: boolean = yield select(({ user }) => user.isTranslator);
  if (Config.TRAVEL_TIME_REPORT !== 'true' || !isTranslator || type !== BookingType.physical)
    return false;
  // The session has ended, whether this is known or not; the way can still be reported later.
  const found = yield* loading('BOOKING_SET_LOADING', settled(salarySettings), id);
  const setting = found.ok ? found.answer.salaries_setting?.travel_setting : null;
  return !!setting?.pay_travel_time || !!setting?.pay_travel_distance;
}

/** Ends a session that took about as long as booked; otherwise the interpreter looks at its time. */
function* endOrAsk(booking: Booking): Generator<any, void, any> {
  const end = (payload: SessionEnd) => ({ type: 'BOOKING_END_SESSION', payload }) as const;
  // The other side may have ended it: a second time would replace theirs, and use up a correction.
  const now = yield* reloaded(booking.id);
  if (now?.status_id === BookingStatus.completed) return yield put(end({ booking: now }));
  const { data: session_time } = yield* fetchOwn(sessionTime, booking);
  if (minutesOf(session_time) - (booking.duration ?? 0) > GRACE)
    Router.open('sessionAndTravelTime', {
      booking,
      isSessionTime: true,
      isTravelTime: false,
      sessionTime: session_time,
      onFinishedSessionTime: () => AppStore.dispatch(end({ booking })),
    });
  else
    yield put(
      end({ booking, bookingId: booking.id, session_time, comment: '', break_minutes: null }),
    );
}

const noticeOfChange = () =>
  AppStore.getState().user.isCustomer ? 'SESSION_TIME_UPDATED_CUSTOMER' : 'SESSION_TIME_UPDATED';

const sessionSagas = [
  ...quiet({
    *BOOKING_GET_LAST_SESSION() {
      yield* fetchOwn(lastSession);
    },
  }),

  ...warning(
    {
      *'BOOKING_SESSION_TIME.every'({ payload: booking }) {
        // The end begins under the same spinner: in between, the button would be free.
        yield* busy('BOOKING_SET_LOADING', endOrAsk(booking));
      },
    },
    ({ payload: booking }) => ({ booking }),
  ),

  ...warning({
    *'BOOKING_END_SESSION.every'({ payload }) {
      const { booking } = payload;
      if (isReport(payload))
        yield* busy('BOOKING_SET_LOADING', sendOnce(sessionReport(payload, 'end')));
      showToast(get('SUCCESS'));
      yield* reload(endings);
      if (yield* isTravelPaid(booking))
        Router.open('sessionAndTravelTime', {
          booking,
          isSessionTime: false,
          isTravelTime: true,
          onFinishedTravelTime: () => Router.open('feedback', { booking }),
        });
      else Router.open('feedback', { booking });
    },

    *'BOOKING_ACCEPT_SESSION_TIME.every'({ payload: booking }) {
      yield* loading('BOOKING_SET_LOADING', acceptSessionTime, booking);
      showSuccess('SESSION_TIME_ACCEPTED_TRANSLATOR', { wait: 0 });
    },

    *'BOOKING_UPDATE_SESSION_TIME.every'({ payload: report }) {
      const show = yield* reportOn(report.bookingId, sendOnce(sessionReport(report)));
      show();
      yield* reload(past);
      showSuccess(noticeOfChange(), { wait: 0 });
    },

    'BOOKING_CUSTOMER_ESCAPED.every': reloading(...endings)(function* ({ payload: booking }) {
      const steps = turn(
        booking.id,
        () => customerEscaped(booking),
        ({ status_id }) => status_id === BookingStatus.notCarriedOutCustomer,
      );
      const show = yield* reportOn(booking.id, steps);
      show();
      showToast(get('CUSTOMER_DID_NOT_NEED_TRANSLATOR'));
    }),

    'BOOKING_TRANSLATOR_ESCAPED.every': reloading(...endings)(function* ({ payload: booking }) {
      const steps = turn(
        booking.id,
        () => translatorEscaped(booking),
        ({ status_id }) => status_id === BookingStatus.notCarriedOutTranslator,
      );
      yield* busy('BOOKING_SET_LOADING', steps);
      showToast(get('SUCCESS'));
    }),
  }),
];

const journeyOf = async (bookingId: TravelTimeReport['entity_id']) =>
  firstRecord((await getBookingById(bookingId)).travel_time);

const hasTravelTime = async (report: TravelTimeReport) => {
  const kept = await journeyOf(report.entity_id);
  return (
    !!kept &&
    kept.traveled_by === report.traveled_by &&
    Number(kept.travel_time) === report.travel_time &&
    Number(kept.travel_distance ?? 0) === Number(report.travel_distance) &&
    (kept.comment ?? '') === report.comment
  );
};

const journeyReport = (report: TravelTimeReport): Delivery => ({
  about: ['journey', report.entity_id],
  says: report,
  // One that came, and that the user changed before all of the report had, is changed there too.
  async send(isChange) {
    const id = report.id || (isChange ? (await journeyOf(report.entity_id))?.id : undefined);
    return id ? editTravelTime({ ...report, id }) : sendTravelTime(report);
  },
  find: () => hasTravelTime(report),
});

/** Sends what the back-end doesn't have yet: a part sent again would be paid twice, or refused for good. */
const reportAll = ({
  booking,
  sessionTime: session,
  travelTime,
  inconvenienceTime: fee,
}: Partial<CombinedReport>) => {
  const { onFinishedTravelTime: _callback, ...journey } = travelTime ?? {};
  return sendOnce(
    ...(session ? [sessionReport({ booking, ...session })] : []),
    ...(travelTime ? [journeyReport(journey as TravelTimeReport)] : []),
    ...(fee
      ? [{ about: ['fee', fee.bookingId], says: fee, send: () => saveInconvenienceTime(fee) }]
      : []),
  );
};

/** Closes these scenes of the report, from the form on, once it is taken. */
const closing = (...scenes: SceneKey[]) =>
  function* ({ payload: report }: { payload: TravelReport }): Generator<any, void, any> {
    const { entity_id: id } = report.travelTime;
    const show = yield* reportOn(id, reportAll(report));
    yield* reload(past);
    for (const scene of scenes) closeFormOf({ id }, scene);
    show();
    showSuccess('MODE_OF_TRANSPORT_SUCCESS', { wait: LATER });
  };

const travelSagas = warning({
  // With the choice of how one travelled.
  'BOOKING_SEND_TRAVEL_TIME.every': closing('travelTimeForm', 'travelTime'),
  'BOOKING_EDIT_TRAVEL_TIME.every': closing('travelTimeForm'),
});

const combinedSagas = warning(
  {
    *'BOOKING_SAVE_SESSION_AND_TRAVEL_TIME.every'({ payload: report, cb }) {
      const { booking, sessionTime, travelTime } = report;
      const show = yield* reportOn(booking.id, reportAll(report));
      cb?.();
      closeFormOf(booking, 'sessionAndTravelTime');
      yield* reload(past);
      show();
      const goOn = sessionTime?.onFinishedSessionTime ?? travelTime?.onFinishedTravelTime;
      if (goOn) goOn();
      else showSuccess('SUCCESS', { booking, wait: LATER });
    },
  },
  ({ payload: { booking } }, { message }) => ({
    booking,
    wait: 0,
    ...(message === 'translator_did_report_session_time' && {
      label: get('SESSION_TIME_DID_REPORTED'),
    }),
  }),
);

const SPINNER_STAYS = 1000;
/** A viewer doesn't open over a spinner that is still fading. */
const SPINNER_FADES = 500;

/** Gives the invoice, which the back-end makes of the time that it holds. */
function* fetchInvoice({ booking, sessionTime }: CostingRequest): Generator<any, string, any> {
  if (sessionTime) {
    const check = sceneInFront();
    const show = yield* reportOn(booking.id, sendOnce(sessionReport(sessionTime)));
    popFrom(check);
    show();
    yield* reload(past);
  }
  const path = yield* fetchOwn(BookingApi.costing, booking);
  yield delay(SPINNER_STAYS);
  return path;
}

const costingSagas = [
  ...warning({
    *'BOOKING_GET_COSTING.every'({ payload: request }) {
      const path = yield* busy('BOOKING_SET_LOADING', fetchInvoice(request));
      yield delay(SPINNER_FADES);
      yield call(openFetched, path, 'application/pdf');
    },
  }),

  ...quiet({
    *BOOKING_DOWNLOAD_COSTING_FILE({ payload: booking }) {
      // Until it is there, there is none.
      AppStore.dispatch({ type: 'BOOKING_SET_IS_SUCCESS', payload: false });
      const costingFilePath = yield* loading('BOOKING_SET_LOADING', BookingApi.costing, booking);
      yield put({ type: 'BOOKING_SET_COSTING_FILE_DATA', costingFilePath });
      yield put({ type: 'BOOKING_SET_IS_SUCCESS', payload: true });
    },
  }),
];

const expensesOf = async (id: Id): Promise<Expense[]> =>
  (await BookingApi.expenses(id)).data.expenses ?? [];

const receiptsOf = (expense: Expense | undefined) => expense?.attachments?.length ?? 0;

/** Whether one of them is what was sent, and wasn't so before. */
const isAmong = (now: Expense[], before: Expense[], sent: ExpenseReport | ExpenseChange) => {
  const { type_id, amount, vat_amount, notes, attachments } = sent.param;
  return now.some((each) => {
    const earlier = before.find(({ id }) => id === each.id);
    const isSame =
      each.type_id === type_id &&
      Number(each.amount) === Number(amount) &&
      Number(each.vat_amount) === Number(vat_amount);
    if (!('expense' in sent)) return isSame && !earlier;
    return (
      isSame &&
      each.id === sent.expense.id &&
      (notes === undefined || notes === (each.notes ?? '')) &&
      receiptsOf(each) === receiptsOf(earlier) + (attachments?.length ?? 0)
    );
  });
};

/** What the user has been shown since a try is no trace of it: the same once more is another one. */
const shownOf = (id: Id): Expense[] => {
  const { expenses, expensesOf: shown } = AppStore.getState().bookings as BookingsState;
  return shown === id ? expenses : [];
};

/**
 * Sends an expense, or a change of one. Two that are alike are nothing odd, such as the tickets
 * there and back: only what was there before tells a lost answer from a lost report.
 */
function* sendExpense(
  sent: ExpenseReport | ExpenseChange,
  send: (onSend: () => void) => Promise<unknown>,
): Generator<any, void, any> {
  const { id } = sent.booking;
  const { attachments: _receipts, ...says } = sent.param;
  // Without the list it is sent all the same: then what the user has seen of it has to do.
  const listed = yield* fetchOwn(settled(expensesOf), id);
  const before = listed.ok ? listed.answer : [];
  // Where a receipt got lost, or the back-end refused it, it never was, whatever else is in the list.
  let isSent = false;
  const sendAll = async () => {
    try {
      return await send(() => void (isSent = true));
    } catch (failure) {
      const { status } = parsedError(failure);
      if (status && status < 500) isSent = false;
      throw failure;
    }
  };
  yield* sendOnce({
    // Several new ones can be under way; of one that exists, the last change counts.
    about: ['expense', id, 'expense' in sent ? sent.expense.id : says],
    says,
    send: sendAll,
    find: async () => isSent && isAmong(await expensesOf(id), [...before, ...shownOf(id)], sent),
  });
}

const expenseSagas = [
  ...quiet({
    *BOOKING_GET_EXPENSES({ payload: bookingId, isReload }) {
      const held: Id | null = yield select(({ bookings }) => bookings.expensesOf);
      // Those of another booking would be shown, and changed, as this one's.
      if (held !== bookingId) yield put({ type: 'BOOKING_SET_EXPENSES', payload: [] });
      const found = yield* loading('BOOKING_SET_IS_FETCHING', settled(expensesOf), bookingId);
      if (!found.ok) {
        if (!isReload) tellSoon('warning', found.failure.message);
        throw found.failure;
      }
      yield put({ type: 'BOOKING_SET_EXPENSES', payload: found.answer, bookingId });
    },
  }),

  ...warning(
    {
      *'BOOKING_ADD_EXPENSE.every'({ payload: report }) {
        const form = sceneInFront();
        const steps = sendExpense(report, (onSend) => addExpense(report, onSend));
        yield* busy('BOOKING_SET_LOADING', steps);
        closeForm(form);
        showSuccess('SUCCESS', { booking: report.booking, wait: LATER });
      },

      *'BOOKING_EDIT_SINGLE_EXPENSE.every'({ payload: change }) {
        const form = sceneInFront();
        const steps = sendExpense(change, (onSend) => editExpense(change, onSend));
        yield* busy('BOOKING_SET_LOADING', steps);
        yield put({ type: 'BOOKING_GET_EXPENSES', payload: change.booking.id, isReload: true });
        if (closeForm(form)) Router.popTo('bookingExpenses');
        showSuccess('SUCCESS', { booking: change.booking, wait: LATER });
      },
    },
    ({ payload: { booking } }) => ({ booking }),
  ),

  ...warning({
    *'BOOKING_ADD_EXPENSE_ATTACHMENT.every'({ payload: addition }) {
      yield* fetchOwn(addExpenseAttachment, addition);
    },

    *'BOOKING_DELETE_EXPENSE_ATTACHMENT.every'({ payload: { onFinished, ...removal } }) {
      const { booking, expense, attachmentId } = removal;
      const isGone = async () => {
        const kept = (await expensesOf(booking.id)).find(({ id }) => id === expense.id);
        return !!kept && !kept.attachments?.some(({ id }) => id === attachmentId);
      };
      const steps = sendOnce({
        about: ['receipt', booking.id, expense.id, attachmentId],
        send: () => deleteExpenseAttachment(removal),
        find: isGone,
      });
      yield* busy('BOOKING_SET_LOADING', steps);
      const { expenses, expensesOf: bookingId } = AppStore.getState().bookings as BookingsState;
      const without = (each: Expense): Expense =>
        each.id === expense.id
          ? { ...each, attachments: each.attachments?.filter(({ id }) => id !== attachmentId) }
          : each;
      // At once: it is gone also when the list can't be read again.
      if (bookingId === booking.id)
        yield put({ type: 'BOOKING_SET_EXPENSES', payload: expenses.map(without), bookingId });
      yield put({ type: 'BOOKING_GET_EXPENSES', payload: booking.id, isReload: true });
      onFinished?.(attachmentId);
    },
  }),
];

export const reportSagas = [
  ...sessionSagas,
  ...travelSagas,
  ...combinedSagas,
  ...costingSagas,
  ...expenseSagas,
];
