import type { Option } from '@/screens/booking-create/parts/choose';
import { get } from '@/i18n';

/** The booking types that a period can be narrowed to. */
export const periodTypes = (): Option<string>[] => [
  { id: 'all', name: get('B_TYPE_ALL') },
  { id: 'phone', name: get('B_TYPE_PHONE') },
  { id: 'physical', name: get('B_TYPE_PHYSICAL') },
  { id: 'video', name: get('B_TYPE_VIDEO') },
  { id: 'video_physical', name: get('B_TYPE_VIDEO_PHYSICAL') },
  { id: 'convey', name: get('B_TYPE_CONVEY') },
];

/** An id that is no choice stands for itself. */
export const periodTypeNames = (ids: string[]) => {
  const types = periodTypes();
  return ids.map((id) => types.find((type) => type.id === id)?.name ?? id);
};

/** What a period is for: the chosen types, and those it had that nobody could choose or give up. */
export const typesToSend = (chosen: Option<string>[], before: string[] = []): string[] => {
  const choices = new Set(periodTypes().map(({ id }) => id));
  const ids = [...chosen.map(({ id }) => id), ...before.filter((id) => !choices.has(id))];
  return ids.length ? ids : ['all'];
};
