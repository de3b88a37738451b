import * as calendar from './calendar';
import { mockDevice } from './testing/mockDevice';

test('saves, finds, changes and removes an event in the primary calendar', async () => {
  const details = { startDate: '2030-05-02T07:00:00.000Z', endDate: '2030-05-02T08:00:00.000Z' };
  await calendar.saveEvent('Booking', { ...details, alarms: [{ date: 90 }] });
  expect(mockDevice.calendar.events).toMatchObject([
    { calendarId: 'work', alarms: [{ relativeOffset: -90 }] },
  ]);
  const year = [new Date('2030-01-01'), new Date('2030-12-31')] as const;
  const [event] = await calendar.findEvents(...year);
  await calendar.saveEvent('Moved', { ...details, event });
  // The change had no `alarms`, so the event keeps its reminder.
  expect(mockDevice.calendar.events).toMatchObject([
    { title: 'Moved', alarms: [{ relativeOffset: -90 }] },
  ]);
  await calendar.removeEvent(event);
  await expect(calendar.removeEvent(event)).rejects.toThrow();
});
