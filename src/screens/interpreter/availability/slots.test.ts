import { overlapsOtherSlot, type Draft } from './slots';

const slot = (hours: string) => {
  const [start_time, end_time] = hours.split('–');
  return { start_time, end_time, booking_types: ['all'] };
};

test.each([
  ['accepts', '12:00–13:00', '09:00–12:00'],
  ['rejects', '09:00–10:00', '09:00–12:00'],
  ['rejects', '10:00–11:00', '09:00–12:00'],
  ['rejects', '08:00–13:00', '09:00–12:00'],
  ['rejects', '11:59–12:30', '09:00–12:00'],
  ['accepts', '23:30–00:30', '09:00–12:00'],
  ['rejects', '23:00–23:30', '22:00–02:00'],
  ['rejects', '21:00–22:30', '22:00–02:00'],
  ['accepts', '01:00–03:00', '22:00–02:00'],
])('%s the hours %s on a day that already has %s', (outcome, hours, others) => {
  const { start_time: start, end_time: end } = slot(hours);
  const draft: Draft = { day: 'Monday', start, end, types: ['all'] };
  const saved = [slot(others.replace(/\d\d:\d\d/g, '$&:00'))];
  expect(overlapsOtherSlot(saved, draft)).toBe(outcome === 'rejects');
  // A slot that is being edited doesn't overlap its own saved version.
  expect(overlapsOtherSlot(saved, { ...draft, index: 0 })).toBe(false);
});
