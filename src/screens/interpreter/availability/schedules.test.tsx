import { act, fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { dayjs } from '@/core/dates';
import { get } from '@/i18n';
import { availableTime } from '@/store/availableTime';
import { setUpInterpreter } from '../testing/interpreterSession';
import { ScheduleForm } from './ScheduleForm';
import { WeeklySchedules } from './WeeklySchedules';

const session = setUpInterpreter();
const { actions } = availableTime;
const PATH = 'weekly-schedules';
const press = (name: string | RegExp) => fireEvent.press(screen.getByRole('button', { name }));
const sent = (method: string) => session.requests(PATH).filter((each) => each.method === method);

const openForm = async (schedule?: object) => {
  session.store.dispatch(actions.resetScheduleForm());
  if (schedule) session.store.dispatch(actions.setScheduleForm(schedule as never));
  await render(<ScheduleForm />, session.store);
};

const addHours = async (day: string) => {
  await fireEvent.press(screen.getByRole('checkbox', { name: day }));
  await press(`Add, ${day}`);
  await fireEvent.press(screen.getByRole('checkbox', { name: 'All' }));
  const add = screen.getAllByRole('button', { name: 'Add' }).at(-1)!;
  // A double tap must add the hours only once.
  await fireEvent.press(add);
  await fireEvent.press(add);
};

test('saves a new schedule only if one of its days has available hours', async () => {
  await openForm();
  await press('Add');
  expect(session.questions.at(-1)).toMatch(/schedule is currently empty/);

  const inThreeDays = dayjs().add(3, 'days').locale('en').format('dddd');
  await addHours(inThreeDays);
  const save = screen.getAllByRole('button', { name: 'Add' })[0];
  await fireEvent.press(save);
  // The hours are for a weekday in three days, but by default, the schedule ends tomorrow.
  expect(session.questions.slice(1)).toEqual([expect.stringMatching(/None of the selected/)]);

  const today = dayjs().locale('en').format('dddd');
  await addHours(today);
  await act(async () => {
    save.props.onClick?.({ stopPropagation() {} });
    save.props.onClick?.({ stopPropagation() {} });
  });
  await session.until(() => session.state().availableTime.data.length === 2);
  expect(sent('POST')).toHaveLength(1);
  expect(sent('POST')[0].body).toMatchObject({
    start_date: dayjs().format('YYYY-MM-DD'),
    translatorSchedule: { [today]: { day_schedule: [{ booking_types: ['all'] }] } },
  });
});

test('lets the interpreter save a changed schedule again after the server has rejected it', async () => {
  // The server may send 0 for false, and null for missing hours.
  Object.assign(session.server.data.schedules[0].translatorSchedule, {
    Saturday: { active: 0, day_schedule: [] },
    Sunday: { active: true, day_schedule: null },
  });
  await render(<WeeklySchedules />, session.store);
  await session.until(() => session.state().availableTime.data.length);
  await press('Update');
  expect(session.scenes()).toEqual(['addAvailabletime']);
  await screen.unmount();

  await render(<ScheduleForm />, session.store);
  await fireEvent.press(screen.getByRole('checkbox', { name: 'Tuesday' }));
  session.server.fail('PUT', 422, { data: { reasons: ['Not now'] } }, 1);
  await press('Update');
  await session.until(() => session.scenes().includes('notificationModal'));
  expect(screen.getByRole('checkbox', { name: 'Tuesday', checked: false })).toBeTruthy();
  await press('Update');
  await session.until(() => !session.scenes().includes('addAvailabletime'));
  const [stored] = session.server.data.schedules;
  expect(Object.keys(stored.translatorSchedule)).toEqual(['Monday', 'Thursday']);
});

test.each([
  ['en', 'Saturday'],
  ['sv', 'lördag'],
  ['da', 'lørdag'],
  ['nor', 'lørdag'],
  ['ger', 'Samstag'],
])('names a selected day without hours instead of dropping it (%s)', async (language, day) => {
  session.store.dispatch({ type: 'USER_SET_PREFERRED_LANGUAGE', payload: language });
  await openForm(session.server.data.schedules[0]);
  await fireEvent.press(screen.getByRole('checkbox', { name: 'Saturday' }));
  await press(get('UPDATE'));
  expect(session.questions).toEqual([get('DAY_WITHOUT_HOURS', { day })]);
  expect(sent('PUT')).toEqual([]);
});

test('allows at most three time ranges on each day of a schedule', async () => {
  await openForm({
    ...session.server.data.schedules[0],
    translatorSchedule: {
      Friday: {
        active: true,
        day_schedule: ['08:00', '10:00', '12:00'].map((start_time) => ({
          start_time: `${start_time}:00`,
          end_time: `${start_time.slice(0, 2)}:30:00`,
          booking_types: ['phone'],
        })),
      },
    },
  });
  expect(screen.queryByRole('button', { name: 'Add, Friday' })).toBeNull();
  await press('Remove 10:00 - 10:30');
  expect(screen.getByRole('button', { name: 'Add, Friday' })).toBeTruthy();
  expect(screen.queryByText('10:00')).toBeNull();
});
