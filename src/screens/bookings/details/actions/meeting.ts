import { AppStore } from '@/core/appStore';
import { Config } from '@/core/config';
import { BookingType } from '@/core/constants';
import { logAction } from '@/core/logAction';
import { Router } from '@/core/router';
import { openAddress } from '@/core/openAddress';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { platform } from '@/platform/device';
import { bookings } from '@/store/bookings';
import type { Details } from '../details';
import { pageAddress, publicRoom } from './addresses';

/** Joins a room of the agency's own inside the app. */
function initiateVideoCall(link: string) {
  const jitsiUrl = Config.USE_JITSI_MEET_URL === 'true' ? publicRoom(link) : link;
  const { userDetails, isCustomer, isTranslator } = AppStore.getState().user;
  AppStore.dispatch(bookings.actions.setJitsiURL(jitsiUrl));
  Router.reset('jitsi', {
    jitsiUrl,
    user: userDetails?.name,
    email: userDetails?.email,
    isCustomer: !!isCustomer,
    isTranslator: !!isTranslator,
  });
}

export const meeting = ({ booking, videoBooking }: Details) => ({
  onClickVideoBooking() {
    logAction(`VideoBooking: ${booking.type}`, booking);
    const link = videoBooking?.url?.trim();
    if (!link) return;
    if (booking.type === BookingType.videoJitsi) return initiateVideoCall(link);
    const address = pageAddress(link, { isDecoded: platform === 'android' });
    if (address) openAddress(address);
    // It is no page: what is written there may still tell how to meet.
    else showAlert(get('VIDEO_URL'), link);
  },
});
