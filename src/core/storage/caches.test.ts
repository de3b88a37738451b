/*
 * Checks that the six cached lists don't share a key: all are filled before the first is read and
 * cleared, so a clear that hit another list would show up in a later read.
 */
import { BookingCache } from './caches';

test('caches each list of bookings separately', async () => {
  const cache = new BookingCache();
  const lists = [
    [cache.setMyBooking, cache.getMyBooking, cache.clearMyBooking],
    [cache.setPotentialBooking, cache.getPotentialBooking, cache.clearPotentialBooking],
    [cache.setMissedBooking, cache.getMissedBooking, cache.clearMissedBooking],
    [cache.setHistory, cache.getHistory, cache.clearHistoricBooking],
    [cache.setPlannedBookings, cache.getPlannedBookings, cache.clearPlannedBookings],
    [cache.setBookingsToReport, cache.getBookingsToReport, cache.clearBookingsToReport],
  ] as const;
  // The position is the id, 0 to 5, which reveals a record from the wrong list.
  lists.forEach(([set], id) => set({ id, data: '[]' }));
  for (const [id, [, get, clear]] of lists.entries()) {
    expect(await get()).toEqual({ id, data: '[]' });
    clear();
    expect(await get()).toEqual([]);
  }
});
