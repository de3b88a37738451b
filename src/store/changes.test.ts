import type { ActionType } from '@/core/actionTypes';
import { sessionEndLoadActions } from './bookings/sagas/reloadLists';
import { bookingActions } from './testing/changes/bookings';
import { hours, ownDataActions } from './testing/changes/ownData';
import { reportActions } from './testing/changes/reports';
import {
  changeRequests,
  isFormOpen,
  openForm,
  openScenes,
  SAMIRA,
  send,
  sendWithLostResponse,
  serverData,
  session,
  shownOutcomes,
  shownSpinners,
  waitUntilIdle,
} from './testing/changes/session';
import { until } from './testing/session';

// Actions that change something on the server are tested here with the same faults: a double tap, an
// empty response, a lost response, and a change of account. They are listed in `testing/changes`.
const testedActions = { ...bookingActions, ...reportActions, ...ownDataActions };

const open = (type: ActionType) => openForm(type, testedActions[type]!);

/** The lists of bookings and the calendar, reduced to the fields that the tests compare. */
const shownLists = () => {
  const { bookings, calendar } = session.store.getState();
  const { myBookings, potentialBookings: offers, historyBookings } = bookings;
  const { missedBookings, plannedBookings, bookingsToReport, needFeedback } = bookings;
  const shorten = (list: any[]) => list.map((each) => [each.id, each.status_id, each.session_time]);
  const days = Object.entries(calendar.calendarEvents).flatMap(([day, items]) =>
    items.map(({ event, eventType }) => [day, eventType, event.id, event.status_id].join()),
  );
  return {
    mine: shorten(myBookings.normal),
    offers: shorten([...offers.emergency, ...offers.normal, ...missedBookings]),
    planned: shorten(plannedBookings),
    history: shorten(historyBookings.data.bookings),
    toReport: shorten([...bookingsToReport, ...needFeedback]),
    days: [...days].sort(),
  };
};

const loadAllLists = async () => {
  const others = ['POTENTIAL_BOOKING', 'PLANNED_BOOKINGS'].map((list) => `BOOKING_GET_${list}`);
  const times = ['UNAVAILABLETIME_GET_UNAVAILABLE_TIME', 'AVAILABLETIME_GET_AVAILABLE_TIME'];
  for (const type of ['CALENDAR_RESET', ...sessionEndLoadActions, ...others, ...times])
    session.store.dispatch({ type } as never);
  await waitUntilIdle();
};

describe.each(Object.keys(testedActions) as ActionType[])('%s', (type) => {
  test('saves a change only once after a double tap', async () => {
    const action = await open(type);
    const before = serverData();
    await send(action);
    const saved = serverData();
    expect(saved).not.toEqual(before);

    const repeated = await open(type);
    session.store.dispatch({ ...repeated } as never);
    await send(repeated);
    expect(serverData()).toEqual(saved);
    expect(shownSpinners()).toEqual([]);
  });

  test('updates a changed record in every list that shows it', async () => {
    const action = await open(type);
    await loadAllLists();
    await send(action);
    const lists = shownLists();
    await loadAllLists();
    expect(lists).toEqual(shownLists());
  });

  test('keeps the form open and reports a failure when a change gets an empty response', async () => {
    const action = await open(type);
    session.server.respond(changeRequests, '');
    await send(action);
    expect([shownOutcomes(), isFormOpen(), shownSpinners()]).toEqual([[false], true, []]);
  });

  test("doesn't show messages about the previous user's changes to the next user", async () => {
    const action = await open(type);
    const count = session.server.requests(changeRequests).length;
    const release = session.server.hold(changeRequests);
    session.store.dispatch({ ...action } as never);
    await until(() => session.server.requests(changeRequests).length > count);
    session.store.dispatch({ type: 'ACCOUNT_LEFT' });
    await session.signIn(102);
    release();
    await waitUntilIdle();
    const scenes = ['dashboard', 'form'];
    expect([shownOutcomes(), openScenes(), shownSpinners()]).toEqual([[], scenes, []]);
  });

  test('saves a change only once when it is sent again after a lost response', async () => {
    await send(await open(type));
    const saved = serverData();
    const action = await open(type);
    await sendWithLostResponse(action);
    await send(action);
    expect(serverData()).toEqual(saved);
    expect(shownSpinners()).toEqual([]);
  });
});

/** How the user corrects the payload before the second attempt. */
const corrections: Partial<Record<ActionType, (payload: any) => object>> = {
  BOOKING_UPDATE_SESSION_TIME: (report) => ({ ...report, break_minutes: 15 }),
  BOOKING_SEND_TRAVEL_TIME: ({ travelTime }) => ({ travelTime: { ...travelTime, travel_time: 4 } }),
  BOOKING_SAVE_SESSION_AND_TRAVEL_TIME: ({ sessionTime, travelTime, ...parts }) => ({
    ...parts,
    sessionTime: { ...sessionTime, comment: 'Late bus' },
    travelTime: { ...travelTime, travel_time: 4 },
  }),
  BOOKING_ADD_EXPENSE: (expense) => ({ ...expense, param: { ...expense.param, amount: '3.55' } }),
  BOOKING_SUBMIT_FILES_TEXT_BOOKING: (work) => ({ ...work, words_amount: 1000 }),
  FEEDBACK_SEND_FEEDBACK: ({ booking, params }) => ({
    booking,
    params: { feedback: { ...params.feedback, rating: 5 } },
  }),
  UNAVAILABLETIME_NEW_UNAVAILABLE_TIME: (time) => ({ ...time, description: 'Sjuk' }),
  AVAILABLETIME_ADD_AVAILABLE_TIME: (times) => ({ ...times, end_date: '2030-03-01' }),
  TEMPLOC_NEW_TEMP_LOCATION: (place) => ({ ...place, city: 'Luleå' }),
  USER_SEND_SURVEY: (survey) => ({ ...survey, response: [{ id: 1, answer: 'Well' }] }),
  USER_SEND_REPLY_TO_ISSUE: ({ id, data }) => ({ id, data: { ...data, comment: 'No bus' } }),
};

test.each(Object.keys(corrections) as ActionType[])(
  'never loses a correction that is sent after a lost response (%s)',
  async (type) => {
    // The server counts how often a travel report was changed. A retry with a correction counts as
    // one more change, so ignore this counter.
    const saved = () =>
      serverData().map((each) => each.replace(/"travel_time_update_counter":\d/, ''));
    const correct = (action: any) => ({ ...action, payload: corrections[type]!(action.payload) });
    await send(correct(await open(type)));
    const expected = saved();

    const action = await open(type);
    await sendWithLostResponse(action);
    await send(correct(action));
    if (shownOutcomes().includes(true)) expect(saved()).toEqual(expected);
    else expect(isFormOpen()).toBe(true);
  },
);

/** Records that are changed on another device while their form is open. */
const otherChanges: Partial<Record<ActionType, () => [record: object, change: object]>> = {
  UNAVAILABLETIME_UPDATE_UNAVAILABLE_TIME: () => [
    session.server.data.unavailableTimes[0],
    { address: 'Storgatan 1' },
  ],
  AVAILABLETIME_UPDATE_AVAILABLE_TIME: () => [
    session.server.data.schedules[0].translatorSchedule,
    {
      Sunday: {
        active: true,
        day_schedule: [{ ...hours, start_time: '08:00', end_time: '12:00' }],
      },
    },
  ],
  TEMPLOC_UPDATE_TEMP_LOCATION: () => [
    session.server.data.places[0],
    { to: '2030-01-09 00:00:00' },
  ],
  LANGUAGES_DISALLOWED_CUSTOMER_TYPES: () => [
    session.server.data.people.find(({ id }) => id === SAMIRA)!.disallowed_customer_types,
    [{ customer_type_id: 1, language_id: 3 }],
  ],
};

test.each(Object.keys(otherChanges) as ActionType[])(
  'keeps a change from another device when the action %s saves its own',
  async (type) => {
    const action = await open(type);
    const [record, change] = otherChanges[type]!();
    Object.assign(record, change);
    const before = serverData();
    await send(action);
    expect(serverData()).not.toEqual(before);
    expect({ ...otherChanges[type]!()[0] }).toMatchObject({ ...change });
  },
);
