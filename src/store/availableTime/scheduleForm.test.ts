import { freshForm, scheduleBody } from './scheduleForm';

test('sends only the ticked days of a weekly schedule that have hours', () => {
  const row = { start_time: '08:00:00', end_time: '12:00:00', booking_types: ['phone'] };
  const day_schedule = [row];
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
