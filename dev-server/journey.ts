import type { Booking } from './seed/booking.ts';
import type { Person } from './seed/people.ts';
import { places } from './seed/places.ts';

/** Kilometres an hour, and minutes that each way of travelling takes besides. */
const WAYS = {
  public: [25, 8],
  car: [45, 4],
  bicycling: [16, 1],
  walking: [5, 0],
} as const;

/** How far it is from an interpreter's door to a booking on site, and how long that takes. */
export function journey({ translator_data }: Person, { coordinates }: Booking) {
  const home = places.find(([street]) => translator_data?.address?.startsWith(street));
  if (!home || !coordinates) return {};
  const [lat, lng] = coordinates.split(',').map(Number);
  const north = (home[4] - lat) * 111;
  const east = (home[5] - lng) * 111 * Math.cos((lat * Math.PI) / 180);
  // Streets aren't straight.
  const distance = Math.round(Math.hypot(north, east) * 13) / 10;
  return Object.fromEntries(
    Object.entries(WAYS).flatMap(([way, [speed, more]]) => [
      [`temp_travel_distance_${way}`, distance],
      [`temp_travel_time_${way}`, Math.round((distance / speed) * 60) + more],
    ]),
  );
}
