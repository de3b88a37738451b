import { fireEvent, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { momentAt } from '@/core/dates';
import { get } from '@/i18n';
import * as alerts from '@/platform/alert';
import { FlexibleTimeSlotEditor } from './FlexibleTimeSlotEditor';

const save = jest.fn();
const alert = jest.spyOn(alerts, 'showAlert').mockImplementation();
beforeEach(() => {
  save.mockClear();
  alert.mockClear();
});

const otherSlot = { date: '2030-05-08', start_time: '12:00:00', end_time: '13:00:00' };

/**
 * Opens the editor with this alternative time. The current time is 09:00 on 6 May, and the booking
 * itself starts at 10:00 on 7 May.
 */
const open = (date: string, time: string) => {
  const start = momentAt(date, time);
  return render(
    <FlexibleTimeSlotEditor
      disabledEndTime
      slots={[otherSlot]}
      currDate="2030-05-06 09:00:00"
      currentDueDate="2030-05-07"
      currentDueTime={momentAt('2030-05-07', '10:00')}
      dueDate={date}
      startTime={start}
      endTime={start.add(1, 'hour')}
      onPressSave={save}
      onPressClose={() => {}}
    />,
  );
};

test.each([
  ['a start within the next hour', '2030-05-06', '09:59', 'FLEXIBLE_BOOKING_WARNING'],
  ['the booking’s own start', '2030-05-07', '10:00', 'FLEXIBLE_BOOKING_OVERLAPING'],
  ['the start of another alternative time', '2030-05-08', '12:00', 'FLEXIBLE_BOOKING_OVERLAPING'],
])('rejects an alternative time with %s', async (_start, date, time, warning) => {
  await open(date, time);
  await fireEvent.press(screen.getByRole('button', { name: get('ADD_TIME') }));
  expect(alert.mock.calls.map(([, text]) => text)).toEqual([get(warning)]);
  expect(save).not.toHaveBeenCalled();
});

test.each([
  ['a start in exactly an hour', '2030-05-06', '10:00'],
  ['the booking’s own start time on another day', '2030-05-09', '10:00'],
  ['a start during another alternative time', '2030-05-08', '12:30'],
  ['a start shortly before midnight', '2030-05-08', '23:30'],
])('accepts an alternative time with %s', async (_start, date, time) => {
  await open(date, time);
  await fireEvent.press(screen.getByRole('button', { name: get('ADD_TIME') }));
  expect(alert).not.toHaveBeenCalled();
  expect(save).toHaveBeenCalledTimes(1);
});

test.each([
  ['warns about a selected time if another alternative time starts then', otherSlot.date, 1],
  ['accepts a selected time that is only taken on another day', '2030-05-09', 0],
])('%s', async (_title, date, warnings) => {
  await open(date, '12:00');
  await fireEvent.press(screen.getByRole('button', { name: /12:00/ }));
  await fireEvent.press(screen.getByText(get('OK')));
  expect(alert).toHaveBeenCalledTimes(warnings);
});
