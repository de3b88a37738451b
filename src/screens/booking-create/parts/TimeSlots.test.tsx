import { fireEvent, screen } from '@testing-library/react-native';
import { StyleSheet } from 'react-native';
import { createForm } from '@/components';
import { render } from '@/components/testing/render';
import { get } from '@/i18n';
import { emptyOrder } from './order';
import { TimeSlots } from './TimeSlots';

test.each([
  ['if the booking has another duration', '2030-05-08', '12:00', '13:00'],
  ['in the night when daylight saving time begins', '2030-03-30', '22:00', '06:00'],
])('keeps the length of an edited alternative time %s', async (_case, date, start, end) => {
  const saved = { date, start_time: `${start}:00`, end_time: `${end}:00` };
  const times = { dueDate: '2030-05-07', startTime: '10:00', duration: 90, time_slots: [saved] };
  const form = createForm({ ...emptyOrder, ...times });
  await render(<TimeSlots form={form} />);
  await fireEvent.press(screen.getByRole('button', { name: new RegExp(`^${get('EDIT')}`) }));
  await fireEvent.press(screen.getByRole('button', { name: get('SAVE') }));
  expect(form.get().time_slots).toEqual([{ date, start_time: start, end_time: end }]);
});

test('makes the sheet for an alternative time at least as high as its content', async () => {
  const times = { dueDate: '2030-05-07', startTime: '10:00', duration: 90 };
  await render(<TimeSlots form={createForm({ ...emptyOrder, ...times })} />);
  await fireEvent.press(screen.getByRole('button', { name: get('ADD_TIME') }));
  const [content] = screen.container.queryAll(({ props }) => props.onContentSizeChange);
  await fireEvent(content, 'contentSizeChange', 300, 900);
  const { height } = StyleSheet.flatten(content.parent!.props.style);
  expect(height).toBeGreaterThan(900);
});
