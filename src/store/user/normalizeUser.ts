import { hasFields } from '@/core/hasFields';
import type { User } from './records';

const lists = [
  'languages',
  'booking_types',
  'customer_notification_types',
  'user_notification_preference',
  'disallowed_customer_types',
  'black_listed_municipalities',
  'blacklisted_users',
  'training_records',
  'survey',
  'slider',
] as const satisfies (keyof User)[];

const isEntry = (entry: unknown) => (typeof entry === 'object' ? hasFields(entry) : !!entry);

const withList = <Held extends object>(held: Held, list: keyof Held): Held => {
  const entries = held[list];
  return entries ? { ...held, [list]: Object.values(entries).filter(isEntry) } : held;
};

/**
 * A profile whose lists are lists. The back-end sends one without entries as a record, and so it may one
 * of which some were left out; others have empty entries.
 */
export const normalizeUser = (profile: User): User => {
  const user = lists.reduce(withList<User>, profile);
  const { customer_data, slider } = user;
  return {
    ...user,
    ...(customer_data && { customer_data: withList(customer_data, 'translator_levels_setting') }),
    ...(slider && { slider: slider.map((series) => withList(series, 'slider_slide')) }),
  };
};
