/*
 * Handles what is reported about a booking once its session has run: session time, travel, an
 * inconvenience fee, the invoice and expenses. Reports of time, travel, fees and expenses are
 * described as a Change, with the wished state, a way to read the current one and a way to send,
 * and handed to reconcile. Ending a session is a chain: the clock is read, the end is sent or a
 * form opens first, and travel time or feedback follows. The handlers read the booking again
 * before many writes, because the other side or another phone may have acted meanwhile.
 */
import { call, delay, select } from '@redux-saga/core/effects';
import { AppStore } from '@/core/appStore';
import { minutesOf, parseSessionTime, withoutSeconds, withSeconds } from '@/core/clockTimes';
import { Config } from '@/core/config';
import { BookingStatus, BookingType } from '@/core/constants';
import type { Id } from '@/core/http/endpoints';
import { Router } from '@/core/router';
import type { SceneKey } from '@/core/sceneKeys';
import { firstRecord, writtenText } from '@/core/sharedHelpers';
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
import { isCompleted } from '../rules';
import { BookingApi } from '../services';
import { holdsUpload, uploadOnce } from '../services/uploads';
import type { BookingsState } from '../state';
import {
  withSpinner,
  closeFormsOf,
  fetchForAccount,
  WRITE_ONLY,
  LATER,
  fetchWithSpinner,
  reconcile,
  openFetched,
  closeIfInFront,
  put,
  ignoreErrors,
  recordsIn,
  sendOrVerify,
  settled,
  showSuccess,
  showMessageForAccount,
  alertErrors,
  type Change,
} from '../../kit';
import { changeIn, changeStatus, ensureUnchanged } from './changeStatus';
import { reportOn } from './details';
import {
  historyLoadActions,
  reloadLists,
  sessionEndLoadActions,
  withListReload,
} from './reloadLists';

const { acceptSessionTime, customerEscaped, getBookingById, lastSession } = BookingApi;
const { salarySettings, sessionTime, translatorEscaped, updateSessionTime } = BookingApi;
const { editTravelTime, saveInconvenienceTime, sendTravelTime } = BookingApi;
const { addExpense, addExpenseAttachment, deleteExpenseAttachment, editExpense } = BookingApi;

/** Minutes that a session may take longer before the interpreter is asked about its time. */
const GRACE = 5;

/** How often the user's side has reported the time. Both sides raise the counter, interpreters once. */
const reportsOf = (booking: Booking) => {
  // Missing counters count as 0. With a total of 3 of which 1 is the interpreter's, an interpreter
  // gets 1 here and the other side gets 2.
  const byInterpreter = Number(booking.translator_reported_session_time ?? 0);
  const byAll = booking.session_time_report_counter ?? 0;
  return AppStore.getState().user.isTranslator ? byInterpreter : byAll - byInterpreter;
};

/** How long a session took, as it is registered: "HH:mm". */
const timeOf = ({ session_time }: Booking) =>
  withoutSeconds(session_time && parseSessionTime(session_time));

/**
 * Time, pause and confirmation sit in one field of the change, so send receives the three as one
 * value. The time is "HH:mm", or empty while the session isn't completed; the pause is in minutes.
 */
type Session = { time: string; pause: number; isConfirmed: boolean };

/**
 * Serves two cases: ending a running session and correcting or confirming one that is over. Which
 * one applies is fixed by the booking as passed in, not by what is read later, and it is part of
 * the key, so the two don't share one.
 */
const sessionReport = (
  booking: Booking,
  report: SessionTimeReport,
): Change<{ session: Session; comment: string }> => {
  const { session_time, break_minutes, comment } = report;
  const wasOver = isCompleted(booking);
  // A session that isn't completed gives an empty time, so whatever time is reported differs from
  // it. The confirmation is open just where the session was over at the start and this side has no
  // report counted yet; then even an unchanged time still differs from the wish.
  const sessionOf = (held: Booking): Session => ({
    time: isCompleted(held) ? timeOf(held) : '',
    pause: held.break_minutes ?? 0,
    // A time that is right already is asked for until it is confirmed. To end a session needs no more.
    isConfirmed: !wasOver || reportsOf(held) > 0,
  });
  // A null break means that the form says nothing about it. If the booking holds 10, the wish
  // becomes 10, which raises no difference, while send still passes null on.
  const pause = break_minutes ?? booking.break_minutes ?? 0;
  const time = withoutSeconds(session_time);
  // The time as reported goes out untouched if it is still the one wished for. Another value comes
  // from the "HH:mm" form, so its seconds are put back first.
  const send = ({ session }: { session: Session }) =>
    updateSessionTime({
      ...report,
      session_time: session.time === time ? session_time : withSeconds(session.time),
      break_minutes: break_minutes === null ? null : session.pause,
    });
  return {
    key: ['session', booking.id, wasOver],
    desired: { session: { time, pause, isConfirmed: true }, comment },
    base: { session: sessionOf(booking), comment: '' },
    async fetchCurrent(_wanted, said) {
      // A correction needs the real state and fails with the read. For a first try at ending, the
      // booking passed in stands in for the answer.
      const now = await getBookingById(booking.id).catch((failure) => {
        // To end a session isn't held back, unless an earlier try may have come.
        if (wasOver || said.length) throw failure;
        return booking;
      });
      // The comment can't be compared with anything read back, hence the marker. The report
      // counter serves as revision, so a further report by this side shows even if time and pause
      // stayed the same.
      return { session: sessionOf(now), comment: WRITE_ONLY, revision: reportsOf(now) };
    },
    send,
    // The pause is named just where it differs from the reported one. With 01:30 held and a pause
    // of 15 against a reported 10, both lines appear; with equal pauses there is the time alone.
    describeConflict({ session: now }) {
      const lines = [`${get('SESSION_TIME')}: ${now!.time || '–'}`];
      if (now!.pause !== pause) lines.push(`${get('BREAK_TIME')}: ${now!.pause} min`);
      return lines.join('\n');
    },
  };
};

/** Whoever ends it: a second time would replace the first, and use up a correction. */
const sessionEnd = (report: SessionTimeReport): Change<{ isOver: boolean }> => ({
  key: ['end', report.bookingId],
  desired: { isOver: true },
  // While the booking isn't completed this gives false instead of a state, so there is nothing
  // that matches the wish yet.
  fetchCurrent: async () => isCompleted(await getBookingById(report.bookingId)) && { isOver: true },
  send: () => updateSessionTime(report),
});

/**
 * An end without a time has nothing to send: the session was already ended by the other side or
 * through the form, and what remains is the follow-up.
 */
const isReport = (end: SessionEnd): end is SessionEnd & SessionTimeReport => !!end.session_time;

/** Whether the way to a meeting that just ended is to be reported. */
function* isTravelPaid({ id, type }: Booking): Generator<any, boolean, any> {
  // The cheap conditions come first, so the salary settings are requested just for interpreters on
  // physical meetings with the feature switched on. The setting is compared as text: a value other
  // than 'true' counts as off.
  const isTranslator: boolean = yield select(({ user }) => user.isTranslator);
  if (Config.TRAVEL_TIME_REPORT !== 'true' || !isTranslator || type !== BookingType.physical)
    return false;
  // The session has ended, whether this is known or not; the way can still be reported later.
  const found = yield* fetchWithSpinner('BOOKING_SET_LOADING', settled(salarySettings), id);
  // A failed request counts as "not paid", so the user goes on to the feedback instead of meeting
  // an error after a session that has ended.
  const setting = found.ok ? found.answer.salaries_setting?.travel_setting : null;
  return !!setting?.pay_travel_time || !!setting?.pay_travel_distance;
}

/** Ends a session that took about as long as booked; otherwise the interpreter looks at its time. */
function* endOrAsk(listed: Booking): Generator<any, void, any> {
  const end = (payload: SessionEnd) => ({ type: 'BOOKING_END_SESSION', payload }) as const;
  // Both requests run at once. If the booking can't be read, the listed one is used; a failure of
  // the clock is kept as a value, because it doesn't matter when the session turns out to be over.
  const [booking, clock] = yield* fetchForAccount(() =>
    Promise.all([getBookingById(listed.id).catch(() => listed), settled(sessionTime)(listed)]),
  );
  // The other side has ended it.
  if (isCompleted(booking)) return yield put(end({ booking }));
  // Has to come after the check for a completed booking, which needs no clock time.
  if (!clock.ok) throw clock.failure;
  const { data: session_time } = clock.answer;
  // The limit itself is still within the grace: booked for 60 minutes, a session of 65 ends at
  // once, and one of 66 opens the form. A booking without a duration counts as 0, so more than 5
  // minutes is enough to ask.
  if (minutesOf(session_time) - (booking.duration ?? 0) > GRACE)
    Router.open('sessionAndTravelTime', {
      booking,
      isSessionTime: true,
      isTravelTime: false,
      sessionTime: session_time,
      // Passes the booking without a time, so the handler of the end skips sending and goes
      // straight to what follows.
      onFinishedSessionTime: () => AppStore.dispatch(end({ booking })),
    });
  else
    yield put(
      end({ booking, bookingId: booking.id, session_time, comment: '', break_minutes: null }),
    );
}

/** The time with which it has ended. */
const stateOfSession = (booking: Booking) =>
  isCompleted(booking) ? `${get('SESSION_TIME')}: ${timeOf(booking)}` : get('STARTED');

/**
 * Read when the message is shown, as the wording depends on the role of the signed-in user.
 */
const noticeOfChange = () =>
  AppStore.getState().user.isCustomer ? 'SESSION_TIME_UPDATED_CUSTOMER' : 'SESSION_TIME_UPDATED';

const sessionSagas = [
  ...ignoreErrors({
    *BOOKING_GET_LAST_SESSION() {
      yield* fetchForAccount(lastSession);
    },
  }),

  ...alertErrors(
    {
      *'BOOKING_SESSION_TIME.every'({ payload: booking }) {
        // The end begins under the same spinner: in between, the button would be free.
        yield* withSpinner('BOOKING_SET_LOADING', endOrAsk(booking));
      },
    },
    ({ payload: { id } }) => ({ bookingIds: [id] }),
  ),

  ...alertErrors({
    *'BOOKING_END_SESSION.every'({ payload }) {
      const { booking } = payload;
      // Both kinds of end go through the steps below; sending is the one part that is left out
      // when no time is given. If sending throws, neither the toast nor the next scene appears.
      if (isReport(payload))
        yield* withSpinner('BOOKING_SET_LOADING', reconcile(sessionEnd(payload)));
      showToast(get('SUCCESS'));
      yield* reloadLists(sessionEndLoadActions);
      if (yield* isTravelPaid(booking))
        Router.open('sessionAndTravelTime', {
          booking,
          isSessionTime: false,
          isTravelTime: true,
          // Feedback comes last on either path: after the travel form where travel is paid,
          // otherwise directly.
          onFinishedTravelTime: () => Router.open('feedback', { booking }),
        });
      else Router.open('feedback', { booking });
    },

    *'BOOKING_ACCEPT_SESSION_TIME.every'({ payload: booking }) {
      yield* fetchWithSpinner('BOOKING_SET_LOADING', acceptSessionTime, booking);
      showSuccess('SESSION_TIME_ACCEPTED_TRANSLATOR', { wait: 0 });
    },

    *'BOOKING_UPDATE_SESSION_TIME.every'({ payload: report }) {
      const { booking, bookingId } = report;
      yield* reportOn(bookingId, reconcile(sessionReport(booking, report)));
      yield* reloadLists(historyLoadActions);
      showSuccess(noticeOfChange(), { wait: 0 });
    },

    'BOOKING_CUSTOMER_ESCAPED.every': withListReload(
      sessionEndLoadActions,
      function* ({ payload: booking }) {
        // Shared by the check and the change below, so both recognise the same status as the
        // finished result.
        const isDone = ({ status_id }: Booking) =>
          status_id === BookingStatus.notCarriedOutCustomer;
        // Check and change form one generator, so that reportOn covers both. The check goes first:
        // a session that was ended or retimed since the user saw it has to be noticed before the
        // status is overwritten.
        function* report() {
          yield* ensureUnchanged(booking, changeIn(booking, stateOfSession), isDone);
          yield* changeStatus(booking.id, () => customerEscaped(booking), isDone);
        }
        yield* reportOn(booking.id, report());
        showToast(get('CUSTOMER_DID_NOT_NEED_TRANSLATOR'));
      },
    ),

    'BOOKING_TRANSLATOR_ESCAPED.every': withListReload(
      sessionEndLoadActions,
      function* ({ payload: booking }) {
        // Builds the steps without running them; they start inside withSpinner.
        const steps = changeStatus(
          booking.id,
          () => translatorEscaped(booking),
          ({ status_id }) => status_id === BookingStatus.notCarriedOutTranslator,
        );
        yield* withSpinner('BOOKING_SET_LOADING', steps);
        showToast(get('SUCCESS'));
      },
    ),
  }),
];

/**
 * Brings a saved record and a filled-in form to one shape, so that they can be compared: "12" and
 * 12 give the same distance, a missing number becomes 0, and blanks around the comment don't
 * count. Mode and distance are kept together, since a distance means little without its mode.
 */
const journeyOf = (told: Partial<TravelTime | TravelTimeReport>) => ({
  way: { mode: told.traveled_by, distance: Number(told.travel_distance ?? 0) },
  minutes: Number(told.travel_time ?? 0),
  comment: writtenText(told.comment).trim(),
});

type Journey = ReturnType<typeof journeyOf>;

/**
 * The callback is taken out of the report here, so it doesn't travel along with the fields that
 * are sent.
 */
const journeyReport = (
  { onFinishedTravelTime: _callback, ...report }: NonNullable<CombinedReport['travelTime']>,
  shown?: TravelTime | null,
): Change<Journey> => {
  const { entity_id: bookingId } = report;
  // There is one journey: also where it was told on another phone, a further one is refused.
  const send = ({ way, minutes, comment }: Journey, { id }: { id?: number } = report) => {
    // The id is that of the journey found on the server, or the report's own if none was found.
    // With an id the journey is edited, without one it is created.
    const [traveled_by, travel_distance] = [way.mode!, way.distance];
    // The values handed to send come after the spread and so win over those of the form.
    const journey = { ...report, traveled_by, travel_distance, travel_time: minutes, comment };
    return id ? editTravelTime({ ...journey, id }) : sendTravelTime(journey);
  };
  return {
    key: ['journey', bookingId],
    desired: journeyOf(report),
    base: journeyOf(shown ?? {}),
    async fetchCurrent() {
      // Without a saved journey this stays empty; otherwise the raw record goes along, because
      // send needs its id to edit instead of adding a second one.
      const record = firstRecord((await getBookingById(bookingId)).travel_time);
      return record && { ...journeyOf(record), record };
    },
    send,
  };
};

const feeReport = (fee: InconvenienceFee): Change<{ hours: number | null }> => ({
  key: ['fee', fee.bookingId],
  desired: { hours: fee.quantity },
  base: { hours: null },
  // The server may propose the same fee by itself: only a response confirms that this one is saved.
  fetchCurrent: async () => ({ hours: WRITE_ONLY }),
  // Sends the fee as it was reported, including fields that the comparison of hours doesn't cover.
  send: () => saveInconvenienceTime(fee),
});

/** Sends what the back-end doesn't have yet: a part sent again would be paid twice, or refused for good. */
const reportAll = ({
  booking,
  sessionTime,
  travelTime,
  inconvenienceTime,
}: Partial<CombinedReport>) =>
  reconcile(
    sessionTime && sessionReport(booking!, sessionTime),
    travelTime && journeyReport(travelTime, firstRecord(booking?.travel_time)),
    inconvenienceTime && feeReport(inconvenienceTime),
  );

/** Closes these scenes of the report, from the form on, once it is taken. */
const closing = (...scenes: SceneKey[]) =>
  function* ({ payload: report }: { payload: TravelReport }): Generator<any, void, any> {
    // A travel report carries its booking's id as entity_id; the forms are found by that same id.
    const { entity_id: id } = report.travelTime;
    yield* reportOn(id, reportAll(report), () => closeFormsOf({ id }, ...scenes));
    yield* reloadLists(historyLoadActions);
    showSuccess('MODE_OF_TRANSPORT_SUCCESS', { wait: LATER });
  };

const travelSagas = alertErrors({
  // With the choice of how one travelled.
  'BOOKING_SEND_TRAVEL_TIME.every': closing('travelTimeForm', 'travelTime'),
  'BOOKING_EDIT_TRAVEL_TIME.every': closing('travelTimeForm'),
});

const combinedSagas = alertErrors(
  {
    *'BOOKING_SAVE_SESSION_AND_TRAVEL_TIME.every'({ payload: report, cb }) {
      const { booking, sessionTime, travelTime } = report;
      // The caller's callback runs before the form closes, and both wait until the report has gone
      // through.
      yield* reportOn(booking.id, reportAll(report), () => {
        cb?.();
        closeFormsOf(booking, 'sessionAndTravelTime');
      });
      yield* reloadLists(historyLoadActions);
      // One callback at most is called, and that of the session comes first. It takes over what
      // follows, so the general success message is left to reports without a callback.
      const goOn = sessionTime?.onFinishedSessionTime ?? travelTime?.onFinishedTravelTime;
      if (goOn) goOn();
      else showSuccess('SUCCESS', { bookingIds: [booking.id], wait: LATER });
    },
  },
  ({ payload: { booking } }, { message }) => ({
    bookingIds: [booking.id],
    wait: 0,
    ...(message === 'translator_did_report_session_time' && {
      label: get('SESSION_TIME_DID_REPORTED'),
    }),
  }),
);

/**
 * In milliseconds, as is the fade below. This wait runs while the spinner shows and the fade runs
 * after it, so a viewer opens at least 1500 ms after the path has arrived.
 */
const SPINNER_STAYS = 1000;
/** A viewer doesn't open over a spinner that is still fading. */
const SPINNER_FADES = 500;

/** Gives the invoice, which the back-end makes of the time that it holds. */
function* fetchInvoice(request: CostingRequest): Generator<any, string, any> {
  // The order matters: since the invoice is made from the time held by the back-end, an agreed
  // time is checked and a corrected one is saved before the invoice is requested. If either step
  // throws, no invoice is fetched.
  const { booking, sessionTime, isTimeAgreed } = request;
  if (isTimeAgreed) yield* ensureUnchanged(booking, changeIn(booking, stateOfSession));
  if (sessionTime) {
    // Remembered before sending, because the user may have moved to another scene by the time the
    // answer comes.
    const check = Router.sceneId();
    const steps = reconcile(sessionReport(booking, sessionTime));
    yield* reportOn(booking.id, steps, () => closeIfInFront(check));
    yield* reloadLists(historyLoadActions);
  }
  const path = yield* fetchForAccount(BookingApi.costing, booking);
  yield delay(SPINNER_STAYS);
  return path;
}

const costingSagas = [
  ...alertErrors({
    *'BOOKING_GET_COSTING.every'({ payload: request }) {
      const path = yield* withSpinner('BOOKING_SET_LOADING', fetchInvoice(request));
      // Stands outside withSpinner on purpose: the fade can begin only once the spinner has been
      // released.
      yield delay(SPINNER_FADES);
      yield call(openFetched, path, 'application/pdf');
    },
  }),

  ...ignoreErrors({
    *BOOKING_DOWNLOAD_COSTING_FILE({ payload: booking }) {
      // Until it is there, there is none.
      AppStore.dispatch({ type: 'BOOKING_SET_IS_SUCCESS', payload: false });
      // If this throws, the flag lowered above stays down and no path is stored.
      const costingFilePath = yield* fetchWithSpinner(
        'BOOKING_SET_LOADING',
        BookingApi.costing,
        booking,
      );
      // The path is stored before the flag is raised, so whoever reacts to the flag finds the file
      // already there.
      yield put({ type: 'BOOKING_SET_COSTING_FILE_DATA', costingFilePath });
      yield put({ type: 'BOOKING_SET_IS_SUCCESS', payload: true });
    },
  }),
];

const expensesOf = async (id: Id): Promise<Expense[]> =>
  recordsIn((await BookingApi.expenses(id)).data?.expenses);

/**
 * Makes entered text and saved values comparable: "12.50" and 12.5 count as the same amount.
 */
const amountsOf = ({ type_id, amount, vat_amount }: Expense | ExpenseForm) => ({
  type: Number(type_id),
  amount: Number(amount),
  vat: Number(vat_amount),
});

/** As it was entered, unless another phone has changed it. */
const written = (amount: number, entered: string) =>
  amount === Number(entered) ? entered : String(amount);

/**
 * Sends an expense, or a change of one, and gives it as it stands then, where that is known. Two that are
 * alike are nothing odd, such as the tickets there and back: a new one is known by what its form uploaded.
 */
function* saveExpense(
  sent: ExpenseReport | ExpenseChange,
): Generator<any, Expense | undefined, any> {
  const { booking, param } = sent;
  // Tells the two cases apart: an expense is present when one is changed and missing when one is
  // added.
  const shown = 'expense' in sent ? sent.expense : undefined;
  const files = param.attachments ?? [];
  // Receipts are uploaded before the expense itself, and one failed upload stops everything before
  // an expense is sent. The keys come back in the order of the files, which paramOf relies on to
  // match them by position.
  const uploads = yield* fetchForAccount(() => Promise.all(files.map(uploadOnce)));
  const receipts = uploads.map(({ key }) => key);
  const wanted = { ...amountsOf(param), notes: param.notes?.trim(), receipts };
  type Wanted = typeof wanted;
  // Filled in by send from the answers to edits and removals. It stays undefined when an expense
  // is simply added, so callers must allow for that.
  let saved: Expense | undefined;

  // Leaves out files that the expense already holds: with receipts a and b, and a held, just the
  // second file is attached. An amount of 12.5 entered as "12.50" goes out as "12.50", while a
  // differing 13 goes out as "13".
  const paramOf = ({ type, amount, vat, notes }: Wanted, held: string[] = []): ExpenseForm => ({
    ...param,
    type_id: type,
    amount: written(amount, param.amount),
    vat_amount: written(vat, param.vat_amount),
    notes,
    attachments: files.filter((_file, place) => !held.includes(receipts[place])),
  });
  const edit = async (fields: Wanted, expense: Expense, held?: string[]) => {
    const change = { booking, expense, param: paramOf(fields, held) };
    saved = (await editExpense(change)).data?.expense;
  };
  // The scene is part of the key, so two new expenses of one booking, entered in separate scenes,
  // are not taken for the same one.
  yield* reconcile<[Wanted]>({
    key: ['expense', booking.id, Router.sceneId()],
    desired: wanted,
    base: shown && { ...amountsOf(shown), notes: writtenText(shown.notes).trim(), receipts: [] },
    async fetchCurrent(now, said) {
      // Covers the receipts of earlier tries too. If a try with receipt a did arrive and the user
      // then swapped a for b, the expense is still found by a.
      const named = [now, ...said].flatMap((each) => each.receipts ?? []);
      const heldBy = ({ attachments }: Expense) =>
        [...new Set(named)].filter((key) => holdsUpload(attachments, key));
      // A changed expense is looked up by its id, a new one by a receipt it holds. A new expense
      // without receipts therefore matches nothing and is added.
      const expense = (await expensesOf(booking.id)).find((each) =>
        shown ? each.id === shown.id : heldBy(each).length,
      );
      if (!expense) return undefined;
      const held = heldBy(expense);
      const notes = writtenText(expense.notes).trim();
      return { ...amountsOf(expense), notes, receipts: held, record: { expense, held } };
    },
    async send(fields, found?: { expense: Expense; held: string[] }) {
      // Prefers the expense as just read, then the one the user opened. With neither there is
      // nothing to edit, so a new one is added.
      const { expense = shown, held = [] } = found ?? {};
      if (!expense) return addExpense({ booking, param: paramOf(fields) });
      await edit(fields, expense, held);
      // Receipts that came with an earlier try but are no longer in the form. Attachments that
      // this form didn't upload are not among them and stay.
      const takenOut = held.filter((key) => !receipts.includes(key));
      // The removals run one after another, following the edit, so the last answer is the one kept
      // in saved. With nothing to take out, the answer to the edit stands.
      for (const { id: attachmentId, ...file } of expense.attachments ?? [])
        if (takenOut.some((key) => holdsUpload(file, key)))
          saved = (await deleteExpenseAttachment({ booking, expense, attachmentId })).data?.expense;
    },
  });
  return saved;
}

/** Shows an expense as it has become: the list may not be read again. */
function* showExpense(
  { id: bookingId }: Pick<Booking, 'id'>,
  id: Id,
  changesOf: (held: Expense) => Partial<Expense>,
): Generator<any, void, any> {
  // The expensesOf taken from the state is the id of the booking whose list is held; inside this
  // function it hides the loader of the same name.
  const { expenses, expensesOf }: BookingsState = yield select(({ bookings }) => bookings);
  // The list may belong to another booking by now, and that one must stay as it is.
  if (expensesOf !== bookingId) return;
  // Builds a new array and a new object for the changed expense instead of altering the state. An
  // id that isn't in the list changes nothing.
  const payload = expenses.map((each) => (each.id === id ? { ...each, ...changesOf(each) } : each));
  yield put({ type: 'BOOKING_SET_EXPENSES', payload, bookingId });
}

const expenseSagas = [
  ...ignoreErrors({
    *BOOKING_GET_EXPENSES({ payload: bookingId, isReload }) {
      const held: Id | null = yield select(({ bookings }) => bookings.expensesOf);
      // Those of another booking would be shown, and changed, as this one's.
      if (held !== bookingId) yield put({ type: 'BOOKING_SET_EXPENSES', payload: [] });
      // The failure is kept as a value so that a message can be shown first; it is then thrown on
      // to the surrounding wrapper. A reload in the background fails without that message.
      const found = yield* fetchWithSpinner(
        'BOOKING_SET_IS_FETCHING',
        settled(expensesOf),
        bookingId,
      );
      if (!found.ok) {
        if (!isReload) showMessageForAccount('warning', found.failure.message);
        throw found.failure;
      }
      yield put({ type: 'BOOKING_SET_EXPENSES', payload: found.answer, bookingId });
    },
  }),

  ...alertErrors(
    {
      *'BOOKING_ADD_EXPENSE.every'({ payload: report }) {
        yield* withSpinner('BOOKING_SET_LOADING', saveExpense(report));
        closeFormsOf(report.booking, 'reportExpense');
        showSuccess('SUCCESS', { bookingIds: [report.booking.id], wait: LATER });
      },

      *'BOOKING_EDIT_SINGLE_EXPENSE.every'({ payload: change }) {
        const saved = yield* withSpinner('BOOKING_SET_LOADING', saveExpense(change));
        // The answer to the save is shown at once; the reload that follows then brings the whole
        // list up to date. Without an answer the reload alone does it.
        if (saved) yield* showExpense(change.booking, saved.id, () => saved);
        yield put({ type: 'BOOKING_GET_EXPENSES', payload: change.booking.id, isReload: true });
        // Return to the list of expenses.
        if (closeFormsOf(change.booking, 'reportExpense'))
          closeFormsOf(change.booking, 'singleExpense');
        showSuccess('SUCCESS', { bookingIds: [change.booking.id], wait: LATER });
      },
    },
    ({ payload: { booking } }) => ({ bookingIds: [booking.id] }),
  ),

  ...alertErrors({
    *'BOOKING_ADD_EXPENSE_ATTACHMENT.every'({ payload: addition }) {
      yield* fetchForAccount(addExpenseAttachment, addition);
    },

    // The callback is separated from the fields of the request, so the removal passed on holds no
    // function.
    *'BOOKING_DELETE_EXPENSE_ATTACHMENT.every'({ payload: { onFinished, ...removal } }) {
      const { booking, expense, attachmentId } = removal;
      // The attachment counts as gone only if its expense is still there without it. An expense
      // that can't be found proves nothing and gives false.
      const isGone = async () => {
        const kept = (await expensesOf(booking.id)).find(({ id }) => id === expense.id);
        return !!kept && !kept.attachments?.some(({ id }) => id === attachmentId);
      };
      const steps = sendOrVerify<unknown>(() => deleteExpenseAttachment(removal), isGone);
      yield* withSpinner('BOOKING_SET_LOADING', steps);
      // Takes the attachment out of the held list right away, before the reload is asked for, so
      // it doesn't linger on screen if that reload fails.
      yield* showExpense(booking, expense.id, ({ attachments }) => ({
        attachments: attachments?.filter(({ id }) => id !== attachmentId),
      }));
      yield put({ type: 'BOOKING_GET_EXPENSES', payload: booking.id, isReload: true });
      // Runs after the removal has gone through; a failure above ends the handler before this
      // point.
      onFinished?.(attachmentId);
    },
  }),
];

/**
 * A new group of handlers has to be added here to be part of the exported list.
 */
export const reportSagas = [
  ...sessionSagas,
  ...travelSagas,
  ...combinedSagas,
  ...costingSagas,
  ...expenseSagas,
];
