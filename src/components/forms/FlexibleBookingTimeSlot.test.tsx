import { screen, userEvent } from '@testing-library/react-native';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { render } from '../testing/render';
import { FlexibleBookingTimeSlot } from './FlexibleBookingTimeSlot';

const slot = { date: '2026-01-14', startTime: '09:00', endTime: '10:30' };
const { red, gray } = theme.textColor;

const spoken = '2026-01-14, 09:00 – 10:30';

test.each([
  ['an available time slot in grey', undefined, gray, ''],
  ['a conflicting time slot in red', { conflict_booking: true }, red, `, ${get('CLASHES')}`],
  [
    'a conflicting time slot in grey if it can still be accepted',
    { conflict_booking: true, can_accept: true },
    gray,
    '',
  ],
  [
    'a time slot with a warning in red, even if it can be accepted',
    { conflict_booking: true, can_accept: true, reason: 'Too far away' },
    red,
    ', Too far away',
  ],
  ['a time slot with a warning in red', { reason: 'Too far away' }, red, ', Too far away'],
])('shows %s', async (_, itemSlot, color, why) => {
  await render(<FlexibleBookingTimeSlot {...slot} itemSlot={itemSlot} isEditable={false} />);
  expect(screen.getByText(slot.date)).toHaveStyle({ color });
  expect(screen.getByLabelText(spoken + why)).toBeTruthy();
  expect(screen.queryByRole('button')).toBeNull();
});

test('calls separate functions for presses on a time slot, "Edit" and "Delete"', async () => {
  const [press, edit, remove] = [jest.fn(), jest.fn(), jest.fn()];
  const calls = () => [press, edit, remove].map((one) => one.mock.calls.length);
  await render(
    <FlexibleBookingTimeSlot {...slot} onPress={press} onPressEdit={edit} onPressDelete={remove} />,
  );
  await userEvent.press(screen.getByText('09:00'));
  expect(calls()).toEqual([1, 0, 0]);
  await userEvent.press(screen.getByRole('button', { name: new RegExp(`^${get('EDIT')}`) }));
  await userEvent.press(screen.getByRole('button', { name: new RegExp(`^${get('DELETE')}`) }));
  expect(calls()).toEqual([1, 1, 1]);
});
