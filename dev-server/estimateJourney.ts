import type { Booking } from './seed/booking.ts';
import type { Person } from './seed/people.ts';
import { places } from './seed/places.ts';

/**
 * For each means of transport: speed in km/h, and additional minutes per journey (waiting,
 * parking).
 */
const travelModes = {
  public: [25, 8],
  car: [45, 4],
  bicycling: [16, 1],
  walking: [5, 0],
} as const;

/** The journey from the interpreter's home to a booking on site, for each means of transport. */
export function estimateJourney({ translator_data }: Person, { coordinates }: Booking) {
  const home = places.find(([street]) => translator_data?.address?.startsWith(street));
  if (!home || !coordinates) return {};
  const [lat, lng] = coordinates.split(',').map(Number);
  const north = (home[4] - lat) * 111;
  const east = (home[5] - lng) * 111 * Math.cos((lat * Math.PI) / 180);
  // Roads are about 30 % longer than the straight line.
  const distance = Math.round(Math.hypot(north, east) * 13) / 10;
  return Object.fromEntries(
    Object.entries(travelModes).flatMap(([mode, [speed, extraMinutes]]) => [
      [`temp_travel_distance_${mode}`, distance],
      [`temp_travel_time_${mode}`, Math.round((distance / speed) * 60) + extraMinutes],
    ]),
  );
}
