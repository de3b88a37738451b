import { get } from '@/i18n';
import { setUpSession, until } from '../testing/session';
import { availableTime } from '.';

const { actions } = availableTime;
const session = setUpSession({ modules: [availableTime], user: 101 });
const state = () => session.store.getState().availableTime;
const dispatch = (action: Parameters<typeof session.store.dispatch>[0]) =>
  session.store.dispatch(action);

const query = { booking_type: 'phone', from_language_id: 3, translator_level_ids: [1, 2] };
const search = async (action: Parameters<typeof dispatch>[0]) => {
  dispatch(action);
  expect(state().slotsLoadging).toBe(true);
  await until(() => !state().slotsLoadging);
  await new Promise((resolve) => setImmediate(resolve));
};

test('loads the free dates, their start times, and the chances of finding an interpreter', async () => {
  await search(actions.getTranslatorAvailableDates(query));
  const [date] = state().dates;
  await search(actions.getTranslatorAvailableTimeSlots({ ...query, date }));
  const lastSlot = { start: '15:30:00', timeDiff: `30mins ${get('AVAILABLE').toLowerCase()}` };
  expect(state().timeSlots).toHaveLength(16);
  expect(state().timeSlots.at(-1)).toMatchObject(lastSlot);
  expect(session.requests('timeslots-by-date')[0].query.translator_level_ids).toBe('1,2');
  const { booking_type: type, ...filters } = query;
  await search(
    actions.getAssignmentProbabilties({ ...filters, type, start_date: date, end_date: date }),
  );
  expect(state().assignmentProbabilities).toEqual({ [date]: 0.9 });

  await search(actions.getTranslatorAvailableDates(query));
  expect([state().dates.length > 0, state().timeSlots]).toEqual([true, []]);
  dispatch(actions.resetDateTimeSlots());
  expect(state()).toMatchObject({ dates: [], assignmentProbabilities: {} });
});

test('keeps the available start times when the available dates load after them', async () => {
  await search(actions.getTranslatorAvailableDates(query));
  const { dates } = state();
  const release = session.server.hold('booking-dates');
  dispatch(actions.getTranslatorAvailableDates(query));
  dispatch(actions.getTranslatorAvailableTimeSlots({ ...query, date: dates[0] }));
  await until(() => session.requestLines('timeslots-by-date').length);
  await new Promise((resolve) => setTimeout(resolve, 20));
  release();
  await until(() => state().dates.length && state().timeSlots.length);
});

test.each([
  ['a search fails', 500, {}],
  ['the response contains none', 200, { data: { dates: null, timeslots: null } }],
])(
  'removes the available dates and times of the previous search when %s',
  async (_, status, body) => {
    await search(actions.getTranslatorAvailableDates(query));
    const [date, next] = state().dates;
    await search(actions.getTranslatorAvailableTimeSlots({ ...query, date }));
    expect(state().timeSlots).not.toEqual([]);
    session.server.fail('available-', status, body);
    await search(actions.getTranslatorAvailableTimeSlots({ ...query, date: next }));
    await search(actions.getTranslatorAvailableDates({ ...query, from_language_id: 4 }));
    expect(state()).toMatchObject({ dates: [], timeSlots: [] });
  },
);
