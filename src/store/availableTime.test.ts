/*
 * Drives the availableTime module through a test session: actions are dispatched, then the state,
 * the open scenes and the recorded requests are checked. The helpers read the state anew on each
 * call, because it changes while the sagas run. Besides saving and searching, the tests cover
 * answers that arrive in the wrong order and the body built from a form.
 */
import { app } from '@/core/testing/app';
import { get } from '@/i18n';
import { setUpSession, until } from './testing/session';
import { availableTime, freshForm, scheduleBody } from './availableTime';

const { actions } = availableTime;
const session = setUpSession({ modules: [availableTime] });
const state = () => session.store.getState().availableTime;
const dispatch = (action: Parameters<typeof session.store.dispatch>[0]) =>
  session.store.dispatch(action);

/**
 * The hours carry seconds here, so that the tests can see the form and the request body drop them.
 */
const row = { start_time: '08:00:00', end_time: '12:00:00', booking_types: ['phone'] };
const monday = { active: true, day_schedule: [row] };
const schedule = {
  id: 7,
  translator_id: 201,
  start_date: '2030-01-01',
  end_date: '2030-02-01',
  translatorSchedule: { Monday: monday },
};

/**
 * The loading flag must be on right after the dispatch, with no waiting in between. Both flags
 * must be off again before the test goes on.
 */
const run = async (action: Parameters<typeof dispatch>[0]) => {
  dispatch(action);
  expect(state().loading).toBe(true);
  await until(() => !state().loading && !state().isFetching);
};

test('adds, changes and deletes a schedule', async () => {
  // The body of a new schedule has neither id, so both are taken off the record.
  const { id: _id, translator_id: _translator, ...body } = schedule;
  // Stands for the open form, so that its closing after the save can be observed.
  app.scenes.push({ key: 'addAvailabletime' });
  await run(actions.addAvailableTime(body as never, 'form'));
  await until(() => state().data.length === 2);
  await until(() => !app.scenes.length);
  expect(session.store.types()).toContain('CALENDAR_SET_AVAILABLETIME_TO_CALENDAR');

  const shown = state().data[1];
  const data = { ...body, end_date: '2030-03-01' } as never;
  // `shown` is the record as it was before the edit, `data` the edited body.
  await run(actions.updateAvailableTime({ shown, data }));
  await until(() => state().data[1].end_date === '2030-03-01');
  await run(actions.deleteAvailableTime(shown.id));
  await until(() => state().data.length === 1);
});

test('keeps the form open when a schedule is rejected', async () => {
  session.server.fail('POST', 422, { data: { reasons: ['It overlaps'] } });
  await run(actions.addAvailableTime(schedule as never));
  await until(() => app.scenes.length);
  expect(app.scenes).toEqual([
    { key: 'notificationModal', params: expect.objectContaining({ label: 'It overlaps' }) },
  ]);
});

test('fills the form with a schedule, and resets it', () => {
  dispatch(actions.setScheduleForm(schedule));
  const { Monday, Sunday } = state().scheduleForm.translatorSchedule;
  expect(Monday.day_schedule).toEqual([{ ...row, start_time: '08:00', end_time: '12:00' }]);
  // The schedule has no Sunday, so the day comes from the empty form.
  expect(Sunday).toEqual({ active: false, day_schedule: [] });
  expect(state()).toMatchObject({
    isEditable: true,
    editableId: 7,
    scheduleForm: { start_date: '2030-01-01' },
  });
  dispatch(actions.resetScheduleForm());
  expect(state()).toEqual(availableTime.state);
});

describe('free times for an order', () => {
  const query = { booking_type: 'phone', from_language_id: 3, translator_level_ids: [1, 2] };
  const search = async (action: Parameters<typeof dispatch>[0]) => {
    dispatch(action);
    expect(state().slotsLoadging).toBe(true);
    await until(() => !state().slotsLoadging);
    // The saga stores the result only after the spinner has gone off, so it gets one more turn
    // here.
    await new Promise((resolve) => setImmediate(resolve));
  };

  beforeEach(() => session.signIn(101));

  test('loads the free dates, their start times, and the chances of finding an interpreter', async () => {
    await search(actions.getTranslatorAvailableDates(query));
    const [date] = state().dates;
    await search(actions.getTranslatorAvailableTimeSlots({ ...query, date }));
    // The text contains a translated word, which is looked up so that the test holds in any
    // language.
    const last = { start: '15:30:00', timeDiff: `30mins ${get('AVAILABLE').toLowerCase()}` };
    expect(state().timeSlots).toHaveLength(16);
    expect(state().timeSlots.at(-1)).toMatchObject(last);
    expect(session.requests('timeslots-by-date')[0].query.translator_level_ids).toBe('1,2');
    // The probability request calls this field `type`, unlike the two searches.
    const { booking_type: type, ...rest } = query;
    await search(
      actions.getAssignmentProbabilties({ ...rest, type, start_date: date, end_date: date }),
    );
    expect(state().assignmentProbabilities).toEqual({ [date]: 0.9 });

    // Loading dates again empties the start times, which belonged to a day of the earlier list.
    await search(actions.getTranslatorAvailableDates(query));
    expect([state().dates.length > 0, state().timeSlots]).toEqual([true, []]);
    dispatch(actions.resetDateTimeSlots());
    expect(state()).toMatchObject({ dates: [], assignmentProbabilities: {} });
  });

  test('keeps the start times when the dates load after them', async () => {
    await search(actions.getTranslatorAvailableDates(query));
    const { dates } = state();
    // Holds back the dates so that the start times are answered first.
    const release = session.server.hold('booking-dates');
    dispatch(actions.getTranslatorAvailableDates(query));
    dispatch(actions.getTranslatorAvailableTimeSlots({ ...query, date: dates[0] }));
    await until(() => session.requestLines('timeslots-by-date').length);
    // Gives the start times time to arrive while the dates are still held. Stored at this point,
    // they would be wiped when the dates follow.
    await new Promise((resolve) => setTimeout(resolve, 20));
    release();
    await until(() => state().dates.length && state().timeSlots.length);
  });

  test.each([
    ['a search fails', 500, {}],
    ['the response contains none', 200, { data: { dates: null, timeslots: null } }],
  ])('removes the dates and times of the previous search when %s', async (_, status, body) => {
    await search(actions.getTranslatorAvailableDates(query));
    const [date, next] = state().dates;
    await search(actions.getTranslatorAvailableTimeSlots({ ...query, date }));
    expect(state().timeSlots).not.toEqual([]);
    // The pattern covers both searches, which is why one body holds both lists.
    session.server.fail('available-', status, body);
    await search(actions.getTranslatorAvailableTimeSlots({ ...query, date: next }));
    await search(actions.getTranslatorAvailableDates({ ...query, from_language_id: 4 }));
    expect(state()).toMatchObject({ dates: [], timeSlots: [] });
  });
});

test('sends only ticked days that have hours, and the hours without seconds', () => {
  const day_schedule = [row];
  // Only Monday is both ticked and filled. Tuesday has hours without a tick, Wednesday a tick
  // without hours, and the other days have neither.
  const week = {
    ...freshForm,
    Monday: { active: true, day_schedule },
    Tuesday: { active: false, day_schedule },
    Wednesday: { active: true, day_schedule: [] },
  };
  const period = { start_date: '2030-01-01', end_date: '2030-02-01' };
  const sentRow = { ...row, start_time: '08:00', end_time: '12:00' };
  expect(scheduleBody({ ...period, translatorSchedule: week })).toEqual({
    ...period,
    translatorSchedule: { Monday: { active: true, day_schedule: [sentRow] } },
  });
});
