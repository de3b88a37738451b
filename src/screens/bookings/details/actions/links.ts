import { Config } from '@/core/config';
import { logAction } from '@/core/logAction';
import { openAddress } from '@/core/openAddress';
import { showAlert } from '@/platform/alert';
import { dial } from '@/platform/calls';
import type { Details } from '../details';
import { mapAddress } from './addresses';

export const links = ({ booking, salarySettings }: Details) => ({
  onClickAddress() {
    logAction('Open Address', booking);
    if (booking.address) openAddress(mapAddress(booking.address));
  },
  handlePriceLink: () => openAddress(salarySettings?.price_link || (Config.FEES_URL ?? '')),
  redirectToCall: (number: string) =>
    void dial(number).catch(() => showAlert('Phone number is not available', '')),
});
