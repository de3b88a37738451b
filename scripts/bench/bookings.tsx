/*
 * Draws a list of bookings from the cache, with as many as `rows` in the URL says. In a new
 * browser profile the page loads twice: the first load fills the cache, the second one draws from
 * it.
 */
import { hasFields } from '@/core/hasFields';
import { AccountStore, BookingCache } from '@/core/storage';
import { fetchTexts } from '@/i18n/tables';
import { makeBooking } from '@/screens/bookings/card/testing/bookings';
import { MyBooking } from '../../src/screens/bookings/lists/MyBooking';
import { store } from '@/store';
import { drawScreen } from './screen';

const parameters = new URLSearchParams(location.search);
const count = Number(parameters.get('rows'));
const FIRST = 5001;
const user = { id: 1 };

const list = (first = {}) => ({
  emergency: [],
  normal: Array.from({ length: count }, (_, place) =>
    makeBooking({ id: FIRST + place, ...(place ? {} : first) }),
  ),
});

/**
 * Dispatches a complete new list with the same ids, in which only the first booking gets other
 * fields. The mark comes after the list is made, so `recordTime` in measure.ts counts only the
 * update.
 */
const change = () => {
  const bookings = list({ status_id: 3, status: { code: 'started', name: 'Started' } });
  performance.mark('changed');
  store.dispatch({ type: 'BOOKING_SET_MY_BOOKINGS', bookings });
};

const cache = new BookingCache();

/** The first visit only fills the cache, and reloads the page. */
async function start() {
  await fetchTexts(store.getState().user.language);
  if (!hasFields(await cache.getMyBooking())) {
    await AccountStore.setUserDetails(user);
    cache.setMyBooking({ ...user, data: JSON.stringify(list()) });
    await cache.getMyBooking();
    location.reload();
    return;
  }
  drawScreen(<MyBooking />);
  // Change the first booking only after the list has finished rendering.
  if (parameters.has('change')) setTimeout(change, 1000);
}

void start();
