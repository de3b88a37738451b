import { app } from '@/core/testing/app';
import { setUpSession, until } from '../testing/session';
import { availableTime } from '.';

const { actions } = availableTime;
const session = setUpSession({ modules: [availableTime] });
const state = () => session.store.getState().availableTime;
const dispatch = (action: Parameters<typeof session.store.dispatch>[0]) =>
  session.store.dispatch(action);

const row = { start_time: '08:00:00', end_time: '12:00:00', booking_types: ['phone'] };
const monday = { active: true, day_schedule: [row] };
const schedule = {
  id: 7,
  translator_id: 201,
  start_date: '2030-01-01',
  end_date: '2030-02-01',
  translatorSchedule: { Monday: monday },
};

const run = async (action: Parameters<typeof dispatch>[0]) => {
  dispatch(action);
  expect(state().loading).toBe(true);
  await until(() => !state().loading && !state().isFetching);
};

test('adds, changes and deletes a weekly schedule of available time', async () => {
  const { id: _id, translator_id: _translator, ...body } = schedule;
  app.scenes.push({ key: 'addAvailabletime' });
  await run(actions.addAvailableTime(body as never, 'form'));
  await until(() => state().data.length === 2);
  await until(() => !app.scenes.length);
  expect(session.store.types()).toContain('CALENDAR_SET_AVAILABLETIME_TO_CALENDAR');

  const shown = state().data[1];
  const data = { ...body, end_date: '2030-03-01' } as never;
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

test('reads weekly schedules in which the server sends `{}` or null instead of a list', async () => {
  const translatorSchedule = {
    Monday: { active: true, day_schedule: [{ ...row, booking_types: null }] },
    Tuesday: { active: true, day_schedule: {} },
  };
  const translator_weekly_schedules = [{ ...schedule, translatorSchedule }];
  session.server.respond('weekly-schedules', { data: { translator_weekly_schedules } });
  dispatch(actions.getAvailableTime());
  await until(() => state().data.length);
  expect(state().data[0].translatorSchedule).toEqual({
    Monday: { active: true, day_schedule: [{ ...row, booking_types: [] }] },
    Tuesday: { active: true, day_schedule: [] },
  });
});

test('fills the form with a weekly schedule, and empties it on reset', () => {
  dispatch(actions.setScheduleForm(schedule));
  const { Monday, Sunday } = state().scheduleForm.translatorSchedule;
  expect(Monday.day_schedule).toEqual([{ ...row, start_time: '08:00', end_time: '12:00' }]);
  expect(Sunday).toEqual({ active: false, day_schedule: [] });
  expect(state()).toMatchObject({
    isEditable: true,
    editableId: 7,
    scheduleForm: { start_date: '2030-01-01' },
  });
  dispatch(actions.resetScheduleForm());
  expect(state()).toEqual(availableTime.state);
});
