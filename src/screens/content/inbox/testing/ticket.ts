/*
 * Builds a complete sample ticket for tests, with the given changes overriding the defaults field
 * by field.
 */
import type { Ticket } from '@/store/user/records';

export const ticket = (changes: Partial<Ticket> = {}): Ticket => ({
  id: 9002,
  title: '<p>Parkering vid <b>tingsrätten</b></p>',
  body: '<p>Var kan jag parkera?</p>',
  updated_at: '2026-05-04 10:15:00',
  requester: { name: 'samira', email: 'samira@example.com' },
  ...changes,
});
