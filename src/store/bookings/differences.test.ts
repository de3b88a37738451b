import { setUpSession } from '../testing/session';
import { changesOf, changesOfOffer } from './differences';
import type { Booking, GroupMember } from './records';

const session = setUpSession({ modules: [] });

const call = {
  status_id: 1,
  due: '2039-01-04 10:00:00',
  duration: 60,
  type: 'phone',
  from_language_id: 3,
  address: 'Storgatan 1',
} as Booking;
const kiruna = { type: 'physical', address: 'Malmvägen 1, Kiruna' } as const;
const text = { id: 1, words_amount: 120, cost: '1250.00', translator_deadline: '2039-01-04 10:00' };
const convey = { id: 1, message: 'Meet at 9', phone: '0701740607' };

test.each<[string, object, object, object | undefined]>([
  ['no change', { from_language_id: '3', due: '2039-01-04 10:00' }, { address: null }, undefined],
  ['no change in a field that a list left out', { duration: null }, { duration: 90 }, undefined],
  ['no new start of an immediate booking', {}, { is_immediate: true, due: '2' }, undefined],
  [
    'a new time',
    {},
    { due: '2039-01-04 18:00:00' },
    { due: { from: '2039-01-04 10:00', to: '2039-01-04 18:00' } },
  ],
  [
    'a call that became a meeting',
    {},
    kiruna,
    { type: { from: 'phone', to: 'physical' }, address: { from: '', to: kiruna.address } },
  ],
  ['no change in an address that a list left out', { ...kiruna, address: null }, kiruna, undefined],
  [
    'a longer translation',
    { text_translation: text },
    { text_translation: { ...text, words_amount: 25_000 } },
    { words_amount: { from: '120', to: '25000' } },
  ],
  [
    'a later delivery',
    { text_translation: text },
    { text_translation: { ...text, translator_deadline: '2039-01-09 10:00' } },
    { translator_deadline: { from: '2039-01-04 10:00', to: '2039-01-09 10:00' } },
  ],
  [
    "no change in a message that the interpreter can't see without the job",
    { convey },
    { convey: { ...convey, phone: '0701740608' } },
    undefined,
  ],
  [
    'a changed message of an accepted job',
    { convey, status_id: 2 },
    { convey: { ...convey, phone: '0701740608' }, status_id: 2 },
    { phone: { from: '0701740607', to: '0701740608' } },
  ],
])('compares two versions of a booking and finds %s', (_title, seen, current, changes) => {
  expect(changesOf({ ...call, ...seen }, { ...call, ...current })).toEqual(changes);
});

test.each([
  ['shows a changed price to customers', 101, { cost: { from: '1250.00', to: '9500.00' } }],
  ['hides a changed price from interpreters', 201, undefined],
])('%s', async (_title, id, changes) => {
  await session.signIn(id);
  const current = { ...call, text_translation: { ...text, cost: '9500.00' } };
  expect(changesOf({ ...call, text_translation: text }, current)).toEqual(changes);
});

test('finds changes in the other open sessions of an offered group', () => {
  const member = (id: number, changes = {}) => ({ ...call, id, ...changes }) as GroupMember;
  const offer = (...bookings: GroupMember[]): Booking => ({
    ...member(1),
    booking_group: { same_translator: true, bookings: [member(1), ...bookings] },
  });
  const seen = offer(member(2), member(3, { status_id: 5 }));
  expect(changesOfOffer(seen, offer(member(2), member(3, { status_id: 6 })))).toBeUndefined();
  expect(changesOfOffer(seen, offer(member(2, kiruna)))).toEqual({
    booking_group: {
      from: ['2039-01-04 10:00, Telephone'],
      to: [expect.stringContaining('Kiruna')],
    },
  });
});
