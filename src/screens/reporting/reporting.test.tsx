/*
 * Renders the reporting screens against a simulated server, and checks what the user sees as well
 * as what the server's records hold afterwards. `createBooking` stores a booking there and returns
 * a copy for the screen, so a test can alter `stored` as if someone else had done it. Opened
 * scenes collect in `app.scenes`: `answer` presses a button of the topmost dialog, and `outcome`
 * takes the resulting notification off the stack.
 */
import { setTimeout as sleep } from 'node:timers/promises';
import { act, fireEvent, screen, waitFor } from '@testing-library/react-native';
import { DOUBLE_TAP } from '@/components/overlays/useJustOpened';
import { plugInButtons, type ModalButton } from '@/core/modalButtons';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get, type TextKey } from '@/i18n';
import * as alerts from '@/platform/alert';
import { mockDevice } from '@/platform/testing/mockDevice';
import { bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { setUpSession, until } from '@/store/testing/session';
import { BookingExpenses } from './BookingExpenses';
import { ReportExpense } from './ReportExpense';
import { EditSessionTime, EditSessionTimeModal } from './SessionTime';
import { SessionAndTravelTime } from './SessionAndTravelTime';
import { TravelTimeForm } from './TravelTime';

const session = setUpSession();
const press = (title: TextKey) => fireEvent.press(screen.getByRole('button', { name: get(title) }));
/**
 * Waits inside `act`, so that state updates in the meantime are applied to the rendered screen.
 */
const waitUntil = async (condition: () => unknown) => act(() => until(condition));
const waitForLoad = () => waitFor(() => expect(screen.queryByLabelText(get('LOADING'))).toBeNull());

/**
 * The session lasted 01:30:45 but only 60 minutes were booked, so sending its time asks for
 * confirmation. Tests that don't want the question book a longer duration, such as 100.
 */
const completed = {
  status_id: 4,
  translator_id: 201,
  session_time: '01:30:45',
  duration: 60,
} as const;
/**
 * The clone gives each booking its own nested journey, because `walked` is shared by several tests
 * and the server changes what it stores. The copy for the screen is shallow, which is enough to
 * keep a new `session_time` or `status_id` in `stored` from reaching it.
 */
const createBooking = (changes: Parameters<typeof session.addBooking>[0] = {}) => {
  const stored = session.addBooking({ ...completed, ...structuredClone(changes) });
  return { stored, booking: { ...stored } as unknown as Booking };
};
/**
 * The time is part of the accessible name, so finding the button also proves which time it shows.
 */
const timeField = (key: TextKey, time: string) =>
  screen.getByRole('button', { name: `${get(key)}, ${time}` });

let buttons: ModalButton[] = [];
// Stands in for the component that draws a dialog's buttons: it keeps the latest ones for `answer`
// and draws nothing.
beforeEach(() =>
  plugInButtons((drawn) => {
    buttons = drawn;
    return null;
  }),
);
/**
 * `renderButtons` has to run first, as it fills `buttons` with those of the topmost scene. Without
 * it, the lookup would search the buttons of an earlier dialog.
 */
const answer = (key: TextKey) => {
  app.scenes.at(-1)!.params!.renderButtons();
  return act(() => buttons.find(({ title }) => title === get(key))!.onPress());
};

test('asks for confirmation if the session took longer than booked', async () => {
  const { stored, booking } = createBooking();
  // Some responses have 0 instead of `false`, which React would render as text.
  session.server.fail('/salary-setting', 200, {
    data: { salaries_setting: { will_pay_break: 0 } },
  });
  app.scenes.push({ key: 'sessionAndTravelTime', params: { booking } });
  await render(<SessionAndTravelTime booking={booking} isSessionTime />, session.store);
  await waitForLoad();

  await press('SEND');
  expect(app.scenes.at(-1)!.params!.label).toBe(get('SESSION_TIME_CONFIRMATION_MESSAGE'));
  await answer('CANCEL');
  // Declining must leave the server untouched. Only the second attempt, answered with yes, may
  // produce the single request counted at the end.
  expect(session.requestLines('/end')).toEqual([]);
  await press('SEND');
  await answer('YES');
  await waitUntil(() => app.scenes.at(-1)?.params?.notificationType === 'success');
  // The seconds are kept if the user hasn't changed the time.
  expect(stored.session_time).toBe('01:30:45');
  expect(session.requestLines('/end')).toHaveLength(1);
});

test('shows the time with which the customer has ended the session meanwhile, before replacing it', async () => {
  const { stored, booking } = createBooking({ status_id: 3, session_time: null });
  app.scenes.push({ key: 'sessionAndTravelTime', params: { booking } });
  const form = <SessionAndTravelTime booking={booking} isSessionTime sessionTime="02:10:00" />;
  await render(form, session.store);
  await waitForLoad();
  // The customer ends the session after the form was opened. The form still has its copy, with the
  // old status and no time.
  Object.assign(stored, { status_id: 4, session_time: '01:30:00' });
  // Takes the notification off the stack before returning, or the second call would find the first
  // one's result and stop waiting too early.
  const send = async () => {
    await press('SEND');
    await answer('YES');
    await waitUntil(() => app.scenes.at(-1)?.params?.notificationType);
    return app.scenes.pop()!.params!;
  };
  // The first attempt only reports the 01:30 that is now stored. The second comes after the user
  // has seen it, and may replace it with 02:10:00.
  expect((await send()).label).toContain('01:30');
  expect(stored.session_time).toBe('01:30:00');
  expect((await send()).notificationType).toBe('success');
  expect(stored.session_time).toBe('02:10:00');
});

test('keeps the exact length of a session of more than a day', async () => {
  // 1590 minutes are booked, more than the 26:07:12 of the session, so no confirmation comes
  // between the press and the request.
  const { stored, booking } = createBooking({ status_id: 3, duration: 26 * 60 + 30 });
  app.scenes.push({ key: 'sessionAndTravelTime', params: { booking } });
  await render(
    <SessionAndTravelTime booking={booking} isSessionTime sessionTime="26:07:12" />,
    session.store,
  );
  await waitForLoad();
  // Accepting the picker unchanged must neither wrap 26 hours round to 2 nor drop the 12 seconds.
  await fireEvent.press(screen.getByRole('button', { name: /26:07/ }));
  await fireEvent.press(screen.getByText(get('OK')));
  await press('SEND');
  await waitUntil(() => stored.status_id === 4);
  expect(stored.session_time).toBe('26:07:12');
});

const walk = { id: 7, traveled_by: 'walking', travel_time: 20, travel_distance: 0, comment: '' };
/**
 * With an update counter of 1 the journey can still be changed. At 3, `travelReport` no longer
 * sends one.
 */
const walked = {
  type: 'physical',
  pays_travel: true,
  travel_time: { ...walk, travel_time_update_counter: 1 } as never,
} as const;
/**
 * `sections` selects the parts of the form: the session time, the travel time or both. It returns
 * after loading, so a test can use the fields at once.
 */
const openReport = async (booking: Booking, sections: object) => {
  app.scenes.push({ key: 'sessionAndTravelTime', params: { booking } });
  await render(<SessionAndTravelTime booking={booking} {...sections} />, session.store);
  await waitForLoad();
};
const both = { isSessionTime: true, isTravelTime: true };
/**
 * Removing the notification lets a test call this again after a second attempt and get that
 * attempt's result.
 */
const outcome = async () => {
  await waitUntil(() => app.scenes.at(-1)?.key === 'notificationModal');
  return app.scenes.pop()!.params!.notificationType;
};

test.each([
  ['also sends the session time if the interpreter has never reported it', 0, 1],
  ["doesn't send a session time that has already been reported", 1, 0],
])('a changed journey %s', async (_what, reported, times) => {
  const { stored, booking } = createBooking({
    ...walked,
    duration: 100,
    translator_reported_session_time: reported,
  });
  await openReport(booking, both);
  await fireEvent.press(screen.getByText(get('BICYCLING')));
  await press('SEND');
  expect(await outcome()).toBe('success');
  expect(stored.travel_time!.traveled_by).toBe('bicycling');
  // The session time isn't edited in either case. Whether it goes along with the journey depends
  // only on whether the interpreter has reported it before.
  expect(session.requestLines('/end')).toHaveLength(times);
});

test("keeps the journey and its comment if only the session's comment is new", async () => {
  const { stored, booking } = createBooking({ ...walked, duration: 100 });
  // Cloned because the server could change the journey in place, and the comparison below would
  // then compare the object with itself.
  const journey = structuredClone(stored.travel_time);
  await openReport(booking, both);
  await fireEvent.changeText(screen.getByLabelText(get('WRITE_COMMENT')), 'The doctor was late');
  await press('SEND');
  expect(await outcome()).toBe('success');
  expect(stored).toMatchObject({ session_comment: 'The doctor was late', travel_time: journey });
});

test('restores the original journey after a change whose response was lost', async () => {
  const { stored, booking } = createBooking(walked);
  await openReport(booking, { isTravelTime: true });
  await fireEvent.press(screen.getByText(get('BICYCLING')));
  // The server carries out the change but its answer never arrives, so the form can't know that
  // the bicycle has been stored.
  await act(() => session.sendWithLostResponse(/travel-calculation/, () => press('SEND')));
  expect(await outcome()).toBe('warning');
  session.server.clearFaults();
  expect(stored.travel_time!.traveled_by).toBe('bicycling');
  // Walking is what the form began with. A comparison with the opening values alone would find
  // nothing to send and leave the bicycle on the server.
  await fireEvent.press(screen.getByText(get('WALKING')));
  await press('SEND');
  expect([await outcome(), stored.travel_time!.traveled_by]).toEqual(['success', 'walking']);
});

test("loads a journey that the list's record lacks, and offers a retry", async () => {
  const { stored, booking } = createBooking({
    ...walked,
    travel_time: { ...walk, traveled_by: 'driving', travel_distance: 12.5 } as never,
  });
  // The last argument limits the fault to one request, so the retry succeeds.
  session.server.fail(`GET /api/v3/core/bookings/${stored.id}`, 500, {}, 1);
  // A null journey in the list's record doesn't prove that none was reported. Until the full
  // record is loaded, the form offers no way to send, which could replace the real journey.
  await openReport({ ...booking, travel_time: null }, { isTravelTime: true });
  expect(screen.queryByRole('button', { name: get('SEND') })).toBeNull();
  await press('REFRESH');
  const distance = await screen.findByLabelText(get('NUM_KM'));
  expect(distance.props.value).toBe('12.5');
});

test.each([
  [
    'a bus journey, which is selected by default',
    { isTravelTime: true },
    'WRITE_COMMENT',
    '',
    true,
  ],
  ['only the distance', { isTravelTime: true }, 'NUM_KM', '12,5', true],
  ['only a comment', { isTravelTime: true }, 'WRITE_COMMENT', 'By car', true],
  ['a comment on a session, without a journey', both, 'WRITE_COMMENT', 'Late', false],
])(
  'requires a travel time only if a journey is reported: %s',
  async (_, sections, field, text, isAsked) => {
    // Replaced so that the call can be examined without opening a real alert.
    const ask = jest.spyOn(alerts, 'showAlert').mockImplementation(() => {});
    const { stored, booking } = createBooking({ ...walked, travel_time: null, duration: 100 });
    await openReport(booking, sections);
    // The distance has a field only for a journey by car, so that mode has to be chosen first.
    if (field === 'NUM_KM') await fireEvent.press(screen.getByText(get('DRIVING')));
    await fireEvent.changeText(screen.getByLabelText(get(field)), text);
    await press('SEND');
    // The alert ends the attempt. There is no notification that `outcome` could wait for.
    if (isAsked)
      return expect(ask).toHaveBeenCalledWith(get('APP_NAME'), get('INVALID_TRAVEL_TIME'));
    // With both sections open, a comment alone belongs to the session: it is saved there, and no
    // journey is created.
    expect([await outcome(), stored.session_comment, stored.travel_time]).toEqual([
      'success',
      text,
      null,
    ]);
  },
);

test.each([
  ['the registered time if the user changes nothing', false, '01:30:45'],
  ['the corrected time', true, '02:30:00'],
])('invoices %s', async (_what, isChosen, time) => {
  const { stored, booking } = createBooking();
  // Emptied first, or a document viewed in an earlier test would end the wait below at once.
  mockDevice.viewed = [];
  app.scenes.push({ key: 'editSessionTimeModal', params: { booking } });
  // The list has an older time.
  const listed = { ...booking, session_time: '01:00:00' };
  await render(<EditSessionTimeModal booking={listed} />, session.store);
  // The list's record says 01:00, so this text proves that the time was loaded from the server.
  await screen.findByText('01:30');
  await press('EDIT');
  if (isChosen) {
    // One step of the hour slider turns 01:30:45 into 02:30:00: once the user picks a time, the
    // registered seconds no longer apply.
    await press('WHAT_IS_CORRECT_TIME');
    await fireEvent(screen.getByRole('slider', { name: get('HOUR') }), 'accessibilityAction', {
      nativeEvent: { actionName: 'increment' },
    });
    await fireEvent.press(screen.getByText(get('OK')));
  }
  await press('SAVE');
  await waitUntil(() => mockDevice.viewed.length);
  expect(stored.session_time).toBe(isChosen ? '02:30:00' : time);
  // An unchanged time goes straight to the invoice without another request to `/end`. In both
  // cases the scene has been closed.
  expect([session.requestLines('/end').length, app.scenes]).toEqual([isChosen ? 1 : 0, []]);
});

test("doesn't open an invoice if the session time has changed since the user confirmed it", async () => {
  const { stored, booking } = createBooking();
  mockDevice.viewed = [];
  app.scenes.push({ key: 'editSessionTimeModal', params: { booking } });
  await render(<EditSessionTimeModal booking={booking} />, session.store);
  await screen.findByText('01:30');
  // The time changes after the user has seen 01:30, so the yes that follows confirms a value that
  // no longer holds.
  stored.session_time = '02:40:00';
  await press('YES');
  expect([await outcome(), mockDevice.viewed]).toEqual(['warning', []]);
});

test("never shows another booking's expenses, nor an empty list after a failure", async () => {
  const [first, other] = [createBooking().booking, createBooking().booking];
  const expense = { id: 1, status: 'pending' as const, type_id: 1, amount: 5, vat_amount: 0 };
  // Puts the other booking's expense in the store beforehand: a screen that ignored the booking's
  // id would show it.
  session.store.dispatch({ type: 'BOOKING_SET_EXPENSES', payload: [expense], bookingId: other.id });
  session.server.fail('/expenses', 500, {}, 1);
  await render(<BookingExpenses booking={first} />, session.store);
  expect(screen.queryByText(`${get('EXPENSE')} 1`)).toBeNull();
  await waitUntil(() => screen.queryByRole('alert'));
  // A failed load says nothing about whether there are expenses, so the alert must not come with
  // the text for an empty list.
  expect(screen.queryByText(get('NO_EXPENSES'))).toBeNull();

  // The fault covered just one request. This load succeeds, and now the list is known to be empty.
  await act(() => void session.store.dispatch(bookings.actions.getExpenses(first.id)));
  await waitUntil(() => screen.queryByText(get('NO_EXPENSES')));
});

test('saves an expense while the names of the purposes are missing', async () => {
  const { stored, booking } = createBooking();
  const sent = { type_id: 2, amount: '35', vat_amount: '2', vat_rate: 0, notes: 'Bus' };
  const expense = { ...sent, id: 900, booking_id: stored.id, status: 'pending', attachments: [] };
  session.server.data.expenses.push(expense as never);
  session.server.fail('/expense-types', 500);
  // A copy, so that the VAT can change on the server while the form still shows the old one.
  const shown = { ...expense } as never;
  await render(<ReportExpense booking={booking} expense={shown} />, session.store);
  await fireEvent.changeText(screen.getByLabelText(get('AMOUNT')), '53');
  // A concurrent change of another field is kept.
  expense.vat_amount = '3';
  await press('SAVE');
  expect(await outcome()).toBe('success');
  // The form was opened with a VAT of 2, yet 3 must survive: only the field that the user edited
  // may be overwritten.
  expect(expense).toMatchObject({ ...sent, amount: '53', vat_amount: '3' });
});

test('shows a spinner until the purposes have loaded, and loads them again after a failure', async () => {
  session.server.fail('/expense-types', 500, {}, 1);
  await render(<ReportExpense booking={createBooking().booking} />, session.store);
  const purpose = () => screen.getByRole('button', { name: new RegExp(get('COST_PURPOSE')) });
  await waitUntil(() => session.requestLines('/expense-types').length);
  // The hold must be in place before the press that starts the second load. It keeps the spinner
  // on the screen until `release` lets the answer through.
  const release = session.server.hold('/expense-types');
  await fireEvent.press(purpose());
  screen.getByLabelText(get('LOADING'));
  release();
  await screen.findByText('Biljett');
});

test('marks the missing fields instead of sending an incomplete report', async () => {
  await render(<ReportExpense booking={createBooking().booking} />, session.store);
  await fireEvent.changeText(screen.getByLabelText(get('AMOUNT')), '120');
  await press('SAVE');
  // The purpose, the VAT and the receipt.
  expect(screen.getAllByText(get('STILL_MISSING'))).toHaveLength(3);
  // The mark goes as soon as its field is filled, without another press on save. The purpose and
  // the receipt remain.
  await fireEvent.changeText(screen.getByLabelText(get('VAT')), '12');
  expect(screen.getAllByText(get('STILL_MISSING'))).toHaveLength(2);
  expect(session.requestLines('/expenses')).toEqual([]);
});

test('lets an interpreter who has ended a session late correct its time', async () => {
  const { booking } = createBooking({ due: '2020-01-01 10:00:00' });
  const listener = jest.fn();
  // The time comes without leading zeros: "1:5:0" has to be shown as 01:05 and handed to the
  // listener as 01:05:00.
  await render(
    <EditSessionTime booking={booking} sessionTime="1:5:0" notice sessionTimeListener={listener} />,
    session.store,
  );
  await waitForLoad();
  expect(screen.getByRole('heading', { name: get('SESSION_TIME_CHECK') })).toBeTruthy();
  await press('NO');
  expect(timeField('INTERPRETATION_TIME', '01:05')).toBeTruthy();
  // An earlier press would be ignored as the second tap of a double tap.
  await act(() => sleep(DOUBLE_TAP));
  await press('SAVE');
  expect(listener).toHaveBeenCalledWith(booking, '01:05:00', '', null);
});

test.each([
  ['on foot, without a distance', 'walking', undefined, 0],
  ['by car, with a distance of four decimals', 'driving', 8.3471, 8.347],
] as const)('changes a journey %s', async (_what, mode, travel_distance, sent) => {
  const saved = { id: 7, traveled_by: mode, travel_time: 20, travel_time_update_counter: 1 };
  const { stored, booking } = createBooking({
    type: 'physical',
    pays_travel: true,
    travel_time: { ...saved, travel_distance: travel_distance ?? 0, comment: '' },
  });
  // What the screen gets can differ from the server's record: on foot it has no distance at all,
  // where the server holds 0.
  const travelTime = { ...saved, travel_distance };
  await render(
    <TravelTimeForm mode={mode} booking={booking} travelTime={travelTime} />,
    session.store,
  );
  await waitForLoad();
  // The user replaces the four decimals of 8.3471 by 8.347, and exactly that has to arrive.
  if (travel_distance)
    await fireEvent.changeText(screen.getByLabelText(get('NUM_KM')), String(sent));
  await fireEvent.changeText(screen.getByLabelText(get('COMMENT')), 'Snow');
  await press('SAVE');
  // The server raises the counter from 1 to 2 when it stores the change, so this waits for the
  // save itself.
  await waitUntil(() => stored.travel_time!.travel_time_update_counter === 2);
  expect(stored.travel_time).toMatchObject({ travel_distance: sent, comment: 'Snow' });
});

test("offers a retry if the pay settings couldn't be loaded", async () => {
  const { booking } = createBooking({ duration: 90 });
  session.server.fail('/salary-setting', 500, {}, 1);
  await render(<SessionAndTravelTime booking={booking} isSessionTime />, session.store);
  await screen.findByText(get('NETWORK_ERROR'));
  // Whether there is a break to enter depends on the pay settings, so the field is absent until
  // they have loaded.
  expect(screen.queryByText(get('BREAK_TIME'))).toBeNull();
  await fireEvent.press(screen.getByText(get('REFRESH')));
  await screen.findByText(get('BREAK_TIME'));
  expect(screen.queryByText(get('NETWORK_ERROR'))).toBeNull();
});
