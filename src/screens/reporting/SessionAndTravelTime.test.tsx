/*
 * Drives the report form against a test server and checks what ends up in the server's record.
 * `addCompleted` yields a pair: `stored`, the record that requests change, and `booking`, the
 * version handed to the form. Changing `stored` by hand plays the part of another user. A test
 * renders the form, waits until it has loaded, presses SEND and then reads the outcome from
 * `app.scenes` or `nextMessage`, because confirmations and messages are scenes too.
 */
import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import type { Booking } from '@/store/bookings/records';
import { SessionAndTravelTime } from './SessionAndTravelTime';
import { setUpReporting } from './testing/reportingSession';

const session = setUpReporting();
const { addCompleted, answer, nextMessage, press, waitForLoad, waitUntil } = session;

test('asks for confirmation before it reports a session that took longer than booked', async () => {
  const { stored, booking } = addCompleted();
  // The server sometimes sends the number 0 instead of `false`. React would render it as the text
  // "0".
  session.server.respond('/salary-setting', {
    data: { salaries_setting: { will_pay_break: 0 } },
  });
  // `render` mounts the form without the router, so its scene is put on the stack by hand. The
  // confirmation then opens above it and can be popped again.
  app.scenes.push({ key: 'sessionAndTravelTime', params: { booking } });
  await render(<SessionAndTravelTime booking={booking} isSessionTime />, session.store);
  await waitForLoad();

  await press('SEND');
  expect(app.scenes.at(-1)!.params!.label).toBe(get('SESSION_TIME_CONFIRMATION_MESSAGE'));
  await answer('CANCEL');
  // CANCEL merely closes the question. The second SEND has to ask again, and the single request
  // expected at the end belongs to that attempt.
  expect(session.requestLines('/end')).toEqual([]);
  await press('SEND');
  await answer('YES');
  await waitUntil(() => app.scenes.at(-1)?.params?.notificationType === 'success');
  // The form works with hours and minutes, but a time that the user left alone must come back with
  // its 45 seconds.
  expect(stored.session_time).toBe('01:30:45');
  expect(session.requestLines('/end')).toHaveLength(1);
});

test('shows the session time that the customer has saved before the interpreter replaces it', async () => {
  // The booking has no time yet, so the 02:10:00 passed as `sessionTime` is what the form
  // suggests.
  const { stored, booking } = addCompleted({ status_id: 3, session_time: null });
  app.scenes.push({ key: 'sessionAndTravelTime', params: { booking } });
  const form = <SessionAndTravelTime booking={booking} isSessionTime sessionTime="02:10:00" />;
  await render(form, session.store);
  await waitForLoad();
  // The customer's time arrives after the form has loaded. The form still holds the record without
  // a time, and can learn of the change only when it saves.
  Object.assign(stored, { status_id: 4, session_time: '01:30:00' });
  const send = async () => {
    await press('SEND');
    await answer('YES');
    // The confirmation has a `notificationType` as well, but YES pops it before the report is
    // saved, so this waits for the message about the result. Returning it with `pop` clears the
    // stack for the next call, which would otherwise find the old message at once.
    await waitUntil(() => app.scenes.at(-1)?.params?.notificationType);
    return app.scenes.pop()!.params!;
  };
  // The first attempt shows the customer's 01:30 and leaves it stored. Sending again, now that the
  // interpreter has seen it, replaces it with 02:10.
  expect((await send()).label).toContain('01:30');
  expect(stored.session_time).toBe('01:30:00');
  expect((await send()).notificationType).toBe('success');
  expect(stored.session_time).toBe('02:10:00');
});

test("shows the customer's correction of the session time before a restored draft replaces it", async () => {
  // A booked length of 300 minutes keeps the confirmation away: the edited time of 02:30 is only
  // 150 minutes.
  const { stored, booking } = addCompleted({ duration: 300 });
  const openForm = async (shown: Booking) => {
    await render(<SessionAndTravelTime booking={shown} isSessionTime />, session.store);
    await waitForLoad();
  };
  await openForm(booking);
  await fireEvent.press(screen.getByRole('button', { name: /01:30/ }));
  // One increment of the hour slider turns 01:30 into 02:30. This first edit also puts the
  // booking, as it was then, into the draft.
  await fireEvent(screen.getByRole('slider', { name: get('HOUR') }), 'accessibilityAction', {
    nativeEvent: { actionName: 'increment' },
  });
  await fireEvent.press(screen.getByText(get('OK')));
  await screen.unmount();
  Object.assign(stored, { session_time: '00:45:00', session_time_report_counter: 1 });
  // The reopened form gets a booking that already contains the correction, so comparing this
  // booking with the server would reveal nothing. The warning depends on the older booking kept in
  // the draft.
  await openForm({ ...booking, session_time: '00:45:00', session_time_report_counter: 1 });
  await press('SEND');
  expect([await nextMessage(), stored.session_time]).toEqual(['warning', '00:45:00']);
  await press('SEND');
  expect([await nextMessage(), stored.session_time]).toEqual(['success', '02:30:00']);
});

test('keeps the seconds of a session time of more than 24 hours', async () => {
  // 26 hours and 30 minutes are 1590 minutes, more than the 1567 of 26:07, so SEND goes ahead
  // without a question.
  const { stored, booking } = addCompleted({ status_id: 3, duration: 26 * 60 + 30 });
  app.scenes.push({ key: 'sessionAndTravelTime', params: { booking } });
  await render(
    <SessionAndTravelTime booking={booking} isSessionTime sessionTime="26:07:12" />,
    session.store,
  );
  await waitForLoad();
  // Opening the picker and accepting the same hours and minutes must not cut the 12 seconds off.
  await fireEvent.press(screen.getByRole('button', { name: /26:07/ }));
  await fireEvent.press(screen.getByText(get('OK')));
  await press('SEND');
  await waitUntil(() => stored.status_id === 4);
  expect(stored.session_time).toBe('26:07:12');
});

/**
 * The journey as the form and the server hold it. `walked` adds the counter of a journey that has
 * been reported before; `as never` gets the partial record past the type check.
 */
const walk = { id: 7, traveled_by: 'walking', travel_time: 20, travel_distance: 0, comment: '' };
const walked = {
  type: 'physical',
  pays_travel: true,
  travel_time: { ...walk, travel_time_update_counter: 1 } as never,
} as const;
/**
 * `sections` holds the flags that choose the parts of the form. With `isTravelTime`, the form
 * fetches the full booking first, which `waitForLoad` covers.
 */
const openReport = async (booking: Booking, sections: object) => {
  app.scenes.push({ key: 'sessionAndTravelTime', params: { booking } });
  await render(<SessionAndTravelTime booking={booking} {...sections} />, session.store);
  await waitForLoad();
};
const both = { isSessionTime: true, isTravelTime: true };

// The numbers are the booking's `translator_reported_session_time` and the expected count of
// `/end` requests. A journey can change without the session being reported a second time.
test.each([
  ['saves a changed journey with the session time if that was never reported', 0, 1],
  ['saves a changed journey without the session time if that was already reported', 1, 0],
])('%s', async (_title, reported, times) => {
  const { stored, booking } = addCompleted({
    ...walked,
    duration: 100,
    translator_reported_session_time: reported,
  });
  await openReport(booking, both);
  await fireEvent.press(screen.getByText(get('BICYCLING')));
  await press('SEND');
  expect(await nextMessage()).toBe('success');
  expect(stored.travel_time!.traveled_by).toBe('bicycling');
  expect(session.requestLines('/end')).toHaveLength(times);
});

test('saves a new comment on the session without changing the journey and its comment', async () => {
  const { stored, booking } = addCompleted({ ...walked, duration: 100 });
  // A copy is needed because requests change `stored` in place: comparing the journey with itself
  // would pass even after a change.
  const journey = structuredClone(stored.travel_time);
  await openReport(booking, both);
  await fireEvent.changeText(screen.getByLabelText(get('WRITE_COMMENT')), 'The doctor was late');
  await press('SEND');
  expect(await nextMessage()).toBe('success');
  expect(stored).toMatchObject({ session_comment: 'The doctor was late', travel_time: journey });
});

test('saves the original journey again if the user undoes a change whose response was lost', async () => {
  const { stored, booking } = addCompleted(walked);
  await openReport(booking, { isTravelTime: true });
  await fireEvent.press(screen.getByText(get('BICYCLING')));
  // The server carries out this request, but the form sees a failure. That explains the pair of a
  // warning and a stored `bicycling`.
  await act(() => session.sendWithLostResponse(/travel-calculation/, () => press('SEND')));
  expect(await nextMessage()).toBe('warning');
  session.server.clearFaults();
  expect(stored.travel_time!.traveled_by).toBe('bicycling');
  // Walking is also what the form started with, so a comparison with the initial journey alone
  // would find nothing to save. The form has to consider what it last sent.
  await fireEvent.press(screen.getByText(get('WALKING')));
  await press('SEND');
  expect([await nextMessage(), stored.travel_time!.traveled_by]).toEqual(['success', 'walking']);
});

test("offers a retry if a reported journey can't be loaded into the form", async () => {
  const { stored, booking } = addCompleted({
    ...walked,
    travel_time: { ...walk, traveled_by: 'driving', travel_distance: 12.5 } as never,
  });
  // The last argument limits the fault to one request, so REFRESH succeeds without `clearFaults`.
  session.server.fail(`GET /api/v3/core/bookings/${stored.id}`, 500, {}, 1);
  // The form gets a record without its journey, as a list may supply it. It must not offer SEND
  // before the full booking is there, or the saved 12.5 km would be missing from it.
  await openReport({ ...booking, travel_time: null }, { isTravelTime: true });
  expect(screen.queryByRole('button', { name: get('SEND') })).toBeNull();
  await press('REFRESH');
  const distance = await screen.findByLabelText(get('NUM_KM'));
  expect(distance.props.value).toBe('12.5');
});

// A row lists the title, the sections, the text key of the field to fill in, the text, and whether
// a travel time is demanded. The empty comment in the first row stands for a form sent untouched.
// In the last row the comment belongs to the session, so no journey is sent.
test.each([
  [
    'requires a travel time for a journey by bus, the default',
    { isTravelTime: true },
    'WRITE_COMMENT',
    '',
    true,
  ],
  [
    'requires a travel time if only the distance was entered',
    { isTravelTime: true },
    'NUM_KM',
    '12,5',
    true,
  ],
  [
    'requires a travel time if only a comment was entered',
    { isTravelTime: true },
    'WRITE_COMMENT',
    'By car',
    true,
  ],
  ['requires no travel time for a comment on the session', both, 'WRITE_COMMENT', 'Late', false],
])('%s', async (_title, sections, field, text, isTimeRequired) => {
  // The stub keeps the alert from being shown and records its arguments.
  const alert = jest.spyOn(alerts, 'showAlert').mockImplementation(() => {});
  const { stored, booking } = addCompleted({ ...walked, travel_time: null, duration: 100 });
  await openReport(booking, sections);
  // The test chooses driving first because the distance is entered for a journey by car; the other
  // rows stay with the default.
  if (field === 'NUM_KM') await fireEvent.press(screen.getByText(get('DRIVING')));
  await fireEvent.changeText(screen.getByLabelText(get(field)), text);
  await press('SEND');
  if (isTimeRequired)
    return expect(alert).toHaveBeenCalledWith(get('APP_NAME'), get('INVALID_TRAVEL_TIME'));
  expect([await nextMessage(), stored.session_comment, stored.travel_time]).toEqual([
    'success',
    text,
    null,
  ]);
});

test("offers a retry if the report form couldn't load the pay settings", async () => {
  const { booking } = addCompleted({ duration: 90 });
  session.server.fail('/salary-setting', 500, {}, 1);
  await render(<SessionAndTravelTime booking={booking} isSessionTime />, session.store);
  await screen.findByText(get('NETWORK_ERROR'));
  // Whether a break can be entered depends on the settings, so the field has to stay away until
  // the retry has loaded them.
  expect(screen.queryByText(get('BREAK_TIME'))).toBeNull();
  await fireEvent.press(screen.getByText(get('REFRESH')));
  await screen.findByText(get('BREAK_TIME'));
  expect(screen.queryByText(get('NETWORK_ERROR'))).toBeNull();
});

test('saves the fee for inconvenient hours when the form is reopened after a failed attempt', async () => {
  const { stored, booking } = addCompleted(walked);
  await openReport(booking, { isTravelTime: true });
  await fireEvent.press(screen.getByText(get('BICYCLING')));
  session.server.fail('prefill-salary-items', 500, {}, 1);
  await press('SEND');
  expect([await nextMessage(), stored.salary_items]).toEqual(['warning', []]);
  // The new `key` makes React discard the form and mount another one. Component state is lost that
  // way, whereas the draft and the server's record remain, and SEND must still add the missing fee
  // without any new edit.
  await screen.rerender(<SessionAndTravelTime key="again" booking={booking} isTravelTime />);
  await waitForLoad();
  await press('SEND');
  expect([await nextMessage(), stored.salary_items.length]).toEqual(['success', 1]);
});
