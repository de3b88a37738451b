import { bookingTypeFilterOptions, type Option } from '@/components';
import { get } from '@/i18n';

/**
 * The booking types that can be chosen, and those of a saved period that can't be chosen any more.
 */
export const typeOptions = (savedIds: string[]): Option<string>[] => {
  const types = bookingTypeFilterOptions(get).filter(({ id }) => id !== 'video_skype');
  const others = savedIds.filter((id) => types.every((type) => type.id !== id));
  return [...types, ...others.map((id) => ({ id, name: id }))];
};

/** Keeps the order of the ids: a different order would be saved as a change. */
export const toTypeOptions = (ids: string[]): Option<string>[] => {
  const options = typeOptions(ids);
  return ids.map((id) => options.find((option) => option.id === id)!);
};

export const toTypeIds = (chosen: Option<string>[]): string[] =>
  chosen.length ? chosen.map(({ id }) => id) : ['all'];
