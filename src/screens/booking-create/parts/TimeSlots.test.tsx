import { fireEvent, screen } from '@testing-library/react-native';
import { createForm } from '@/components';
import { render } from '@/components/testing/render';
import { dayjs, momentAt } from '@/core/dates';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import { emptyOrder } from './order';
import { FlexibleTimeSlotEditor, TimeSlots } from './TimeSlots';

const currDate = '2030-05-06 09:00:00';
const own = momentAt('2030-05-07', '10:00');
const slot = { date: '2030-05-08', start_time: '12:00:00', end_time: '13:00:00' };

const save = jest.fn();
const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();
beforeEach(() => {
  save.mockClear();
  alert.mockClear();
});

test.each([
  ['warns about a start within the next hour', '2030-05-06 09:59', 'FLEXIBLE_BOOKING_WARNING'],
  ['accepts a start in exactly an hour', '2030-05-06 10:00', undefined],
  [
    'rejects a start that equals the booking’s own',
    '2030-05-07 10:00',
    'FLEXIBLE_BOOKING_OVERLAPING',
  ],
  [
    'accepts a start at the same time as the booking’s own, but on another day',
    '2030-05-09 10:00',
    undefined,
  ],
  [
    'rejects a start that equals that of another slot',
    '2030-05-08 12:00',
    'FLEXIBLE_BOOKING_OVERLAPING',
  ],
  ['accepts a start within another slot', '2030-05-08 12:30', undefined],
  ['accepts a start shortly before midnight', '2030-05-08 23:30', undefined],
])('%s', async (_title, start, warning) => {
  const startTime = dayjs(start, 'YYYY-MM-DD HH:mm');
  await render(
    <FlexibleTimeSlotEditor
      showTimeSlots
      disabledEndTime
      slots={[slot]}
      currDate={currDate}
      currentDueDate="2030-05-07"
      currentDueTime={own}
      dueDate={start.slice(0, 10)}
      startTime={startTime}
      endTime={startTime.add(1, 'hour')}
      onPressSave={save}
      onPressClose={() => {}}
    />,
  );
  await fireEvent.press(screen.getByRole('button', { name: get('ADD_TIME') }));
  expect(alert.mock.calls.map(([, text]) => text)).toEqual(warning ? [get(warning)] : []);
  expect(save).toHaveBeenCalledTimes(warning ? 0 : 1);
});

test('warns about a selected start only if another slot has the same date, too', async () => {
  const selectTime = async (date: string) => {
    await render(
      <FlexibleTimeSlotEditor
        slots={[slot]}
        currDate={currDate}
        currentDueDate="2030-05-07"
        currentDueTime={own}
        dueDate={date}
        startTime={momentAt(date, '12:00')}
        endTime={momentAt(date, '13:00')}
        onPressSave={save}
        onPressClose={() => {}}
      />,
    );
    await fireEvent.press(screen.getByRole('button', { name: /12:00/ }));
    await fireEvent.press(screen.getByText(get('OK')));
    await screen.unmount();
  };
  await selectTime('2030-05-09');
  expect(alert).not.toHaveBeenCalled();
  await selectTime(slot.date);
  expect(alert).toHaveBeenCalledTimes(1);
});

test.each([
  ['when the booking has another duration', slot],
  [
    'in the night when daylight saving time begins',
    { date: '2030-03-30', start_time: '22:00:00', end_time: '06:00:00' },
  ],
])('keeps the length of an edited slot %s', async (_case, slot) => {
  const booked = { dueDate: '2030-05-07', startTime: '10:00', duration: 90, time_slots: [slot] };
  const form = createForm({ ...emptyOrder, ...booked });
  await render(<TimeSlots form={form} />);
  await fireEvent.press(screen.getByRole('button', { name: new RegExp(`^${get('EDIT')}`) }));
  await fireEvent.press(screen.getByRole('button', { name: get('SAVE') }));
  const { date, start_time, end_time } = slot;
  expect(form.get().time_slots).toEqual([
    { date, start_time: start_time.slice(0, 5), end_time: end_time.slice(0, 5) },
  ]);
});
