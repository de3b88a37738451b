import { getInfo } from '@/core/config';
import type { BookingTypeCode } from '@/core/constants';
import type { TextKey } from '@/i18n';

export const needsAddress = (type: BookingTypeCode) =>
  type === 'physical' || type === 'video_physical';

type TypeChoice = { code: BookingTypeCode; title: TextKey; description?: TextKey };

/** The booking types that this customer may order. Phone and on-site bookings are always allowed. */
export const bookingTypes = (allowed: readonly { booking_type?: string }[] = []): TypeChoice[] => {
  const isAllowed = (code: BookingTypeCode) =>
    allowed.some(({ booking_type }) => booking_type === code);
  const choices: (TypeChoice | false)[] = [
    { code: 'phone', title: 'TELEPHONE' },
    { code: 'physical', title: 'PHYSICAL' },
    isAllowed('video') && { code: 'video', title: 'JITSI', description: 'JITSI_DESCRIPTION' },
    isAllowed('video_skype') && {
      code: 'video_skype',
      title: 'OTHER_VIDEO_PLATFORMS',
      description: 'OTHER_VIDEO_PLATFORMS_DESCRIPTION',
    },
    isAllowed('video_physical') &&
      getInfo('BOOKING_VIDEO_PHYSICAL') && {
        code: 'video_physical',
        title: 'VIDEO_PHYSICAL',
        description: 'VIDEO_PHYSICAL_DESCRIPTION',
      },
  ];
  return choices.filter((choice) => choice !== false);
};
