import { ApiEndpoints, pathSegment } from '@/core/http/endpoints';
import { currentPosition } from '@/platform/location';
import { authorised } from '../../kit/authorised';
import { parsed } from '../../kit/parsed';
import type { Id } from '../records';
import { storedAccount } from '../../session/storedAccount';

const interpreterId = async () => (await storedAccount()).translator_data.id as number;

const ownCheckins = async () => `${ApiEndpoints.checkins}/${pathSegment(await interpreterId())}`;

/** Where an interpreter was at a booking. */
export const checkins = {
  currentCoordinates: () =>
    currentPosition({ highAccuracy: true, timeout: 15_000, maximumAge: 10_000 }),

  /** `coordinates` is the latitude, a comma and the longitude. */
  saveCoordinates: parsed(async (checkin: { booking_id: Id; coordinates: string }) =>
    authorised.post(
      ApiEndpoints.saveCoordinates(checkin.booking_id, await interpreterId()),
      checkin,
    ),
  ),

  previousCheckins: parsed(
    async () => (await authorised.get(await ownCheckins())).data.data.locations,
  ),

  deleteCheckin: parsed(async ({ location_id }: { location_id: Id }) =>
    authorised.delete(`${await ownCheckins()}/${pathSegment(location_id)}`),
  ),
};
