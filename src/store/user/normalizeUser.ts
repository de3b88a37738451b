import { toList } from '@/core/serverValues';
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

const withList = <Owner extends object>(owner: Owner, list: keyof Owner): Owner => {
  const entries = owner[list];
  if (entries === undefined || entries === null) return owner;
  return { ...owner, [list]: toList(entries as unknown[]) };
};

/**
 * Converts all lists of a profile to arrays without empty entries. The server sends some lists as
 * objects with numeric keys, and may send "" for an empty list.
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
