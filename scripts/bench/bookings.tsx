import { hasFields } from '@/core/hasFields';
import { AccountStore, BookingCache } from '@/core/storage';
import { fetchTexts } from '@/i18n/tables';
import { makeBooking } from '@/screens/bookings/card/testing/bookings';
import { MyBooking } from '../../src/screens/bookings/lists/BookingLists';
import { store } from '@/store';
import { drawScreen } from './screen';

const wanted = new URLSearchParams(location.search);
const count = Number(wanted.get('rows'));
const FIRST = 5001;
const somebody = { id: 1 };

const list = (first = {}) => ({
  emergency: [],
  normal: Array.from({ length: count }, (_, place) =>
    makeBooking({ id: FIRST + place, ...(place ? {} : first) }),
  ),
});

/** The list comes anew, and one booking in it has begun. */
const change = () => {
  const bookings = list({ status_id: 3, status: { code: 'started', name: 'Started' } });
  performance.mark('changed');
  store.dispatch({ type: 'BOOKING_SET_MY_BOOKINGS', bookings });
};

const kept = new BookingCache();

/** The bookings that the device has kept, as many as the address says. The first visit only keeps them. */
async function start() {
  await fetchTexts(store.getState().user.language);
  if (!hasFields(await kept.getMyBooking())) {
    await AccountStore.setUserDetails(somebody);
    kept.setMyBooking({ ...somebody, data: JSON.stringify(list()) });
    await kept.getMyBooking();
    location.reload();
    return;
  }
  drawScreen(<MyBooking />);
  // Once everything else has come to rest.
  if (wanted.has('change')) setTimeout(change, 1000);
}

void start();
