/*
 * Puts a 1 into the record that savedSwitches must ignore for each field, so that reading it there
 * would turn the switch on.
 */
import type { User } from '@/store/user/records';
import { savedSwitches } from './notificationSwitches';

test('reads each switch only from the record in which it is saved', () => {
  const field = 'accept_single_booking_on_conflicted_times';
  const user = {
    translator_data: { [field]: 0, notify: 1 },
    translator_notification_setting: { [field]: 1 },
  } as unknown as User;
  expect(savedSwitches(user)).toMatchObject({
    receivedSingleConflicted: false,
    notification: false,
  });
});
