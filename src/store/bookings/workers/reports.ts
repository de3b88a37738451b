import { call, delay, select } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { minutesOf, withoutSeconds, withSeconds } from '@/core/clockTimes';
import { Config } from '@/core/config';
import { BookingStatus, BookingType } from '@/core/constants';
import type { Id } from '@/core/http/endpoints';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { firstRecord } from '@/core/sharedHelpers';
import { showToast } from '@/core/toast';
import { get } from '@/i18n';
import type {
  CombinedReport,
  CostingRequest,
  ExpenseChange,
  ExpenseForm,
  ExpenseReport,
  InconvenienceFee,
  SessionEnd,
  SessionTimeReport,
  TravelReport,
  TravelTimeReport,
} from '../forms';
import type { Booking, Expense, TravelTime } from '../records';
import { BookingApi } from '../services';
import { holdsUpload, uploadOnce } from '../services/uploads';
import type { BookingsState } from '../state';
import {
  answerOf,
  busy,
  closeForm,
  closeFormOf,
  fetchOwn,
  found,
  HIDDEN,
  LATER,
  loading,
  makeSo,
  openFetched,
  popFrom,
  put,
  quiet,
  recordsIn,
  sceneInFront,
  sendOrFind,
  settled,
  showSuccess,
  tellSoon,
  warning,
  type Wish,
} from '../../kit';
import { endings, past, reload, reloading, reportOn, turn, turnSeen } from './single';

const { acceptSessionTime, customerEscaped, getBookingById, lastSession } = BookingApi;
const { salaryItems, salarySettings, sessionTime, translatorEscaped, updateSessionTime } =
  BookingApi;
const { editTravelTime, saveInconvenienceTime, sendTravelTime } = BookingApi;
const { addExpense, addExpenseAttachment, deleteExpenseAttachment, editExpense } = BookingApi;

/** Minutes that a session may take longer before the interpreter is asked about its time. */
const GRACE = 5;

const isOver = ({ status_id }: Booking) => status_id === BookingStatus.completed;

/** How often the user's side has reported the time. Both sides raise the counter, interpreters once. */
const reportsOf = (booking: Booking) => {
  const byInterpreter = Number(booking.translator_reported_session_time ?? 0);
  const byAll = booking.session_time_report_counter ?? 0;
  return AppStore.getState().user.isTranslator ? byInterpreter : byAll - byInterpreter;
};

type Session = { time: string; pause: number; isConfirmed: boolean };

const sessionReport = (
  booking: Booking,
  report: SessionTimeReport,
): Wish<{ session: Session; comment?: string }> => {
  const { session_time, break_minutes, comment } = report;
  const wasOver = isOver(booking);
  const sessionOf = (held: Booking): Session => ({
    time: withoutSeconds(held.session_time),
    pause: held.break_minutes ?? 0,
    // A time that is right already is asked for until it is confirmed. To end a session needs no more.
    isConfirmed: !wasOver || reportsOf(held) > 0,
  });
  const pause = break_minutes ?? booking.break_minutes ?? 0;
  const time = withoutSeconds(session_time);
  const send = ({ session }: { session: Session }) =>
    updateSessionTime({
      ...report,
      session_time: session.time === time ? session_time : withSeconds(session.time),
      break_minutes: break_minutes === null ? null : session.pause,
    });
  return {
    about: ['session', booking.id, wasOver],
    wanted: {
      session: { time, pause, isConfirmed: true },
      comment: comment || undefined,
    },
    shown: wasOver ? { session: sessionOf(booking) } : {},
    async look() {
      const now = await getBookingById(booking.id);
      return isOver(now) && { session: sessionOf(now), comment: HIDDEN };
    },
    make: send,
    change: send,
    tell({ session: now }) {
      const lines = [`${get('SESSION_TIME')}: ${now!.time}`];
      if (now!.pause !== pause) lines.push(`${get('BREAK_TIME')}: ${now!.pause} min`);
      return lines.join('\n');
    },
  };
};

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
  const [now, clock] = yield* fetchOwn(() =>
    Promise.all([getBookingById(booking.id), settled(sessionTime)(booking)]),
  );
  // The other side has ended it: a second time would replace theirs, and use up a correction.
  if (isOver(now)) return yield put(end({ booking: now }));
  const { data: session_time } = answerOf(clock);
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

/** The time with which it has ended. */
const stateOfSession = (booking: Booking) =>
  isOver(booking)
    ? `${get('SESSION_TIME')}: ${withoutSeconds(booking.session_time)}`
    : get('STARTED');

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
      if (isReport(payload)) {
        const steps = turn(booking.id, () => updateSessionTime(payload), isOver);
        yield* busy('BOOKING_SET_LOADING', steps);
      }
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
      const { booking, bookingId } = report;
      yield* reportOn(bookingId, makeSo(sessionReport(booking, report)));
      yield* reload(past);
      showSuccess(noticeOfChange(), { wait: 0 });
    },

    'BOOKING_CUSTOMER_ESCAPED.every': reloading(...endings)(function* ({ payload: booking }) {
      const steps = turnSeen(
        booking,
        stateOfSession,
        () => customerEscaped(booking),
        ({ status_id }) => status_id === BookingStatus.notCarriedOutCustomer,
      );
      yield* reportOn(booking.id, steps);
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

const journeyOf = (told: TravelTime | TravelTimeReport) => ({
  mode: told.traveled_by,
  minutes: Number(told.travel_time ?? 0),
  distance: Number(told.travel_distance ?? 0),
  comment: told.comment ?? '',
});

const journeyReport = ({
  onFinishedTravelTime: _callback,
  ...report
}: NonNullable<CombinedReport['travelTime']>): Wish<ReturnType<typeof journeyOf>> => {
  const find = async () => firstRecord((await getBookingById(report.entity_id)).travel_time);
  // There is one journey: also where it was told on another phone, a further one is refused.
  const save = async () => {
    const id = report.id ?? (await find())?.id;
    return id ? editTravelTime({ ...report, id }) : sendTravelTime(report);
  };
  return {
    about: ['journey', report.entity_id],
    wanted: journeyOf(report),
    async look() {
      const kept = await find();
      return kept && journeyOf(kept);
    },
    make: save,
    change: save,
  };
};

const feeReport = (fee: InconvenienceFee): Wish<{ hours: number }> => {
  const save = () => saveInconvenienceTime(fee);
  return {
    about: ['fee', fee.bookingId],
    wanted: { hours: fee.quantity },
    async look() {
      const item = (await salaryItems(fee.bookingId)).find(({ type }) => type === fee.type);
      return item && { hours: Number(item.quantity) };
    },
    make: save,
    change: save,
  };
};

/** Sends what the back-end doesn't have yet: a part sent again would be paid twice, or refused for good. */
const reportAll = ({
  booking,
  sessionTime,
  travelTime,
  inconvenienceTime,
}: Partial<CombinedReport>) =>
  makeSo(
    sessionTime && sessionReport(booking!, sessionTime),
    travelTime && journeyReport(travelTime),
    inconvenienceTime && feeReport(inconvenienceTime),
  );

/** Closes these scenes of the report, from the form on, once it is taken. */
const closing = (...scenes: SceneKey[]) =>
  function* ({ payload: report }: { payload: TravelReport }): Generator<any, void, any> {
    const { entity_id: id } = report.travelTime;
    yield* reportOn(id, reportAll(report), () =>
      scenes.forEach((scene) => closeFormOf({ id }, scene)),
    );
    yield* reload(past);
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
      yield* reportOn(booking.id, reportAll(report), () => {
        cb?.();
        closeFormOf(booking, 'sessionAndTravelTime');
      });
      yield* reload(past);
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
    const steps = makeSo(sessionReport(booking, sessionTime));
    yield* reportOn(booking.id, steps, () => popFrom(check));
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
  recordsIn((await BookingApi.expenses(id)).data?.expenses);

const amountsOf = ({ type_id, amount, vat_amount }: Expense | ExpenseForm) => ({
  type: Number(type_id),
  amount: Number(amount),
  vat: Number(vat_amount),
});

/** What each form has uploaded. By any of it a new expense is known, whatever is corrected. */
const receipts = new Map<string, Set<string>>();

/** Sends an expense, or a change of one. Two that are alike are nothing odd, such as the tickets there and back. */
function* saveExpense(sent: ExpenseReport | ExpenseChange): Generator<any, void, any> {
  const { booking, param } = sent;
  const form = `${booking.id} ${Router.sceneId()}`;
  const files = param.attachments ?? [];
  const uploads = yield* fetchOwn(() => Promise.all(files.map(uploadOnce)));
  const keys = uploads.map(({ key }) => key);
  const named = receipts.get(form) ?? new Set<string>();
  receipts.set(form, named);
  for (const key of keys) named.add(key);

  const heldBy = ({ attachments }: Expense) =>
    [...named].filter((key) => holdsUpload(attachments, key));
  const find = async () =>
    (await expensesOf(booking.id)).find((each) =>
      'expense' in sent ? each.id === sent.expense.id : heldBy(each).length,
    );
  const change = async () => {
    const expense = found(await find());
    const held = heldBy(expense);
    const attachments = files.filter((_file, place) => !held.includes(keys[place]));
    await editExpense({ booking, expense, param: { ...param, attachments } });
    const takenOut = held.filter((key) => !keys.includes(key));
    for (const file of expense.attachments ?? [])
      if (takenOut.some((key) => holdsUpload(file, key)))
        await deleteExpenseAttachment({ booking, expense, attachmentId: file.id });
  };
  yield* makeSo({
    about: ['expense', form],
    wanted: { ...amountsOf(param), notes: param.notes, receipts: keys },
    async look() {
      const expense = await find();
      return (
        expense && {
          ...amountsOf(expense),
          notes: expense.notes ?? '',
          receipts: heldBy(expense),
        }
      );
    },
    make: 'expense' in sent ? change : () => addExpense(sent),
    change,
  });
  receipts.delete(form);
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
        yield* busy('BOOKING_SET_LOADING', saveExpense(report));
        closeForm(form);
        showSuccess('SUCCESS', { booking: report.booking, wait: LATER });
      },

      *'BOOKING_EDIT_SINGLE_EXPENSE.every'({ payload: change }) {
        const form = sceneInFront();
        yield* busy('BOOKING_SET_LOADING', saveExpense(change));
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
      const steps = sendOrFind<unknown>(() => deleteExpenseAttachment(removal), isGone);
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
