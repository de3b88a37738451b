import { Config } from '@/core/config';
import { logAction } from '@/core/logAction';
import { showAlert } from '@/platform/alert';
import { dial } from '@/platform/calls';
import { openLink } from '@/platform/links';
import type { Details } from '../details';
import { mapAddress } from './addresses';

/** Who has nothing that opens an address stays where they are. */
export const open = (address: string) => void openLink(address).catch(() => {});

export const links = ({ booking, salarySettings }: Details) => ({
  onClickAddress() {
    logAction('Open Address', booking);
    if (booking.address) open(mapAddress(booking.address));
  },
  handlePriceLink: () => open(salarySettings?.price_link || (Config.FEES_URL ?? '')),
  redirectToCall: (number: string) =>
    void dial(number).catch(() => showAlert('Phone number is not available', '')),
});
