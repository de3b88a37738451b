/**
 * Passes events between modules through one shared map from event names to handlers. `on` and
 * `removeListener` store a new array for the event, while `emit` loops over the array it found
 * when it began.
 */
type EventName =
  | 'codePushProgress'
  | 'didCodePushUpdteInstalled'
  | 'startChatSoundNotification'
  | 'stopChatSoundNotification'
  | 'ON_CLICKED_PUSH_NOTIFICATION'
  | 'EVENT_AVAILABILITY_IS_OFF'
  | 'notify-channel:BOOKINGS_ACCEPTED'
  | 'notify-channel:BOOKINGS_CANCELLED'
  | 'turnOffCounter'
  | 'CounterReachedToEnd'
  | 'refreshBookingList'
  | 'reloadScreen';

type Handler = (value: any) => void;

const handlers = new Map<EventName, Handler[]>();

/**
 * Events between modules that don't import each other. Handlers run synchronously, in the order in
 * which they were added.
 */
export const EventBus = {
  on(event: EventName, handler: Handler) {
    handlers.set(event, [...(handlers.get(event) ?? []), handler]);
    return () => EventBus.removeListener(event, handler);
  },

  emit(event: EventName, value?: unknown) {
    // A handler that removes itself doesn't cause the next one to be skipped, because this array
    // is never changed in place.
    for (const handler of handlers.get(event) ?? []) handler(value);
  },

  removeListener(event: EventName, handler: Handler): void {
    const remaining = [...(handlers.get(event) ?? [])];
    // Only the first match is removed: a handler added twice still runs once.
    const index = remaining.indexOf(handler);
    if (index >= 0) remaining.splice(index, 1);
    handlers.set(event, remaining);
  },
};
