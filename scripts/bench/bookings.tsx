import { registerRootComponent } from 'expo';
import { Provider } from 'react-redux';
import { PopupMenuProvider, RecordList } from '@/components';
import { BookingTile } from '@/screens/bookings/card';
import { makeBooking } from '@/screens/bookings/card/testing/bookings';
import { store } from '@/store';
import type { Booking } from '@/store/bookings/records';

const count = Number(new URLSearchParams(location.search).get('rows'));
const bookings = Array.from({ length: count }, (_, index) => makeBooking({ id: index + 1 }));
const nothing = () => {};
const draw = (booking: Booking) => <BookingTile booking={booking} callbackAction={nothing} />;

/** A list of bookings on their cards, as long as the address says. */
registerRootComponent(() => (
  <Provider store={store}>
    <PopupMenuProvider>
      <RecordList items={bookings} renderItem={draw} isLoading={false} onRefresh={nothing} />
    </PopupMenuProvider>
  </Provider>
));
