import type { AxiosResponse } from 'axios';
import { ApiEndpoints, pathSegment, type Id } from '@/core/http/endpoints';
import { bodyOf, requireData, recordsIn } from '../../kit';
import type { Booking } from '../records';

export { bodyOf };

export type WithId = { id: Id };

type Request = Promise<AxiosResponse<any>>;

export const pathOf = (id: Id) => `${ApiEndpoints.bookings}/${pathSegment(id)}`;

/** What the back-end wraps into its answers. */
export const dataOf = async (request: Request) => (await bodyOf(request)).data;

type Answer = { data?: { bookings?: Booking[] | null } | null };

/** The list in an answer. */
export const bookingsIn = (answer: Answer): Booking[] =>
  recordsIn<Booking>(requireData(answer).bookings ?? [], 'id');

export const listOf = async (request: Request) => bookingsIn(await bodyOf(request));
