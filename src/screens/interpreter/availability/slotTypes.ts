import { get } from '@/i18n';

export type SlotType = { code: string; label: string };

/** The booking types that hours of a schedule can be for. */
export const slotTypes = (): SlotType[] => [
  { code: 'all', label: 'All' },
  { code: 'phone', label: get('TELEPHONE') },
  { code: 'physical', label: get('PHYSICAL') },
  { code: 'video', label: get('JITSI') },
  { code: 'video_skype', label: get('OTHER_VIDEO_PLATFORMS') },
  { code: 'video_physical', label: get('VIDEO_PHYSICAL') },
  { code: 'convey', label: get('B_TYPE_CONVEY') },
];
