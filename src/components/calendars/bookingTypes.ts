import { get } from '@/i18n';

export const bookingTypeFilterOptions = (translate: (key: string) => string) => [
  { id: 'all', name: translate('B_TYPE_ALL') },
  { id: 'phone', name: translate('B_TYPE_PHONE') },
  { id: 'physical', name: translate('B_TYPE_PHYSICAL') },
  { id: 'video', name: translate('B_TYPE_VIDEO') },
  { id: 'video_skype', name: translate('B_TYPE_VIDEO_SKYPE') },
  { id: 'video_physical', name: translate('B_TYPE_VIDEO_PHYSICAL') },
  { id: 'convey', name: translate('B_TYPE_CONVEY') },
];

/** A booking type without a name, such as "text_translation", is shown as its code. */
export function bookingTypeNames(codes: string[] | null | undefined): string[] {
  const options = bookingTypeFilterOptions(get);
  return (codes ?? []).map((code) => options.find(({ id }) => id === code)?.name ?? code);
}
