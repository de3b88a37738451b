import type { AxiosResponse } from 'axios';
import { ApiEndpoints, pathSegment, type Id } from '@/core/http/endpoints';
import { bodyOf, requireData, recordsIn } from '../../kit';
import { normalizeBooking } from '../normalizeBooking';
import type { Booking } from '../records';

export { bodyOf };

export type WithId = { id: Id };

type Request = Promise<AxiosResponse<any>>;

export const pathOf = (id: Id) => `${ApiEndpoints.bookings}/${pathSegment(id)}`;

/** The `data` of a response. */
export const dataOf = async (request: Request) => (await bodyOf(request)).data;

type ListResponse = { data?: { bookings?: Booking[] | null } | null };

/** The bookings in a response. */
export const bookingsIn = (response: ListResponse): Booking[] =>
  recordsIn<Booking>(requireData(response).bookings ?? [], 'id').map(normalizeBooking);

export const listOf = async (request: Request) => bookingsIn(await bodyOf(request));
