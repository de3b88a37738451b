import { act, screen } from '@testing-library/react-native';
import { render } from '@/components/testing/render';
import { watchScenes } from '@/components/testing/watchScenes';
import { module as app } from '@/store/app';
import { module as blogs } from '@/store/blogs';
import { module as bookings } from '@/store/bookings';
import type { Booking } from '@/store/bookings/records';
import { module as languageLine } from '@/store/languageLine';
import { module as languages } from '@/store/languages';
import { openSession } from '@/store/testing/session';
import { BookingDetails } from './BookingDetails';

const phone = openSession(app, blogs, bookings, languageLine, languages);

test('it stands with what the list knew, and asks for the rest once', async () => {
  watchScenes('subBookingDetails');
  const { id } = phone.book({ type: 'physical', translator_id: 201, status_id: 2 });
  await render(
    <BookingDetails booking={{ id, type: 'physical', status_id: 2 } as Booking} />,
    phone.store,
  );
  screen.getByText('Booking detail');
  await act(() => phone.store.hears('SET_BOOKING_DETAILS'));
  expect(phone.requests(`/${id}?`)).toHaveLength(1);
});
