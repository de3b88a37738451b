import { test } from 'node:test';
import { setTimeout as sleep } from 'node:timers/promises';
import { pendingPhoneBooking } from '../dev-server/seed/booking.ts';
import { SAMIRA } from '../dev-server/seed/people.ts';
import { setUpDevice } from './device.ts';
import { openTab, signIn, waitUntil } from './steps.ts';

const device = await setUpDevice();

test('shows an offer from a short outage as soon as the network returns', async () => {
  const { page, server } = device;
  await signIn(page, 'samira@example.com');
  await openTab(page, 'Potential bookings');
  await waitUntil(() => server.emit(SAMIRA, 'ping'));
  await page.context().setOffline(true);
  // Wait until running requests have failed: their responses would contain the offer.
  await sleep(1000);
  const offer = pendingPhoneBooking({ id: 9001 });
  server.data.bookings.push(offer);
  await page.context().setOffline(false);
  await page.getByText(String(offer.id), { exact: true }).waitFor();
});
