import type { Booking } from '../seed/booking.ts';
import { HttpError } from '../errors.ts';
import { findById } from '../lists.ts';
import {
  createPushData,
  findSuitableBooking,
  notificationTypes,
  pushTypes,
} from '../notificationTypes.ts';
import { notify, type ServerContext } from '../notify.ts';
import type { AdditionalData, PushService } from '../push.ts';

export interface NotificationControls {
  /** Sends a push notification. Returns the number of open apps that received it. */
  push: (userId: number, additionalData: AdditionalData) => number;
  notify: (userId: number, type: string, bookingId?: number) => void;
  /** Returns sample data for a push notification of this type, to send it with `push`. */
  pushDataFor: (userId: number, type: string, bookingId?: number) => AdditionalData;
  /**
   * Simulates a tap on the user's latest push notification. Returns the number of open apps that
   * received it.
   */
  openPush: (userId: number) => number;
}

function ensureKnownType(types: string[], type: string) {
  if (!types.includes(type)) throw new HttpError(422, `Unknown type "${type}"`);
}

export function createNotificationControls(
  context: ServerContext,
  pushService: PushService,
): NotificationControls {
  const { data } = context;

  function chooseBooking(userId: number, type: string, bookingId?: number): Booking {
    if (bookingId === undefined) return findSuitableBooking(data, userId, type);
    const booking = findById(data.bookings, bookingId);
    if (!booking) throw new HttpError(404, `There is no booking #${bookingId}`);
    return booking;
  }

  return {
    push: pushService.send,
    notify(userId, type, bookingId) {
      ensureKnownType(notificationTypes, type);
      const person = findById(data.people, userId);
      if (!person) throw new HttpError(404, `There is no user ${userId}`);
      notify(context, person, chooseBooking(userId, type, bookingId), { notification: type });
    },
    pushDataFor(userId, type, bookingId) {
      ensureKnownType(pushTypes, type);
      return createPushData(data, userId, type, chooseBooking(userId, type, bookingId));
    },
    openPush(userId) {
      const index = data.pushes.findLastIndex((each) => each.user_id === userId);
      if (index < 0) return 0;
      const [{ additionalData }] = data.pushes.splice(index, 1);
      return pushService.send(userId, additionalData);
    },
  };
}
