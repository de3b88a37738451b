/*
 * Checks the order of delivery in `EventBus`, also while a handler removes itself.
 */
import { EventBus } from './eventBus';

test('runs event handlers synchronously and in order, until they are removed', () => {
  const received: unknown[] = [];
  const first = (value: unknown) => {
    received.push(['first', value]);
    // This changes the list during delivery: `second` must still receive 1.
    EventBus.removeListener('turnOffCounter', first);
  };
  const second = (value: unknown) => received.push(['second', value]);
  // Removing a handler that was never added must do nothing, as must an event without handlers.
  EventBus.removeListener('turnOffCounter', second);
  EventBus.emit('turnOffCounter', 0);
  EventBus.on('turnOffCounter', first);
  EventBus.on('turnOffCounter', second);
  EventBus.emit('turnOffCounter', 1);
  EventBus.emit('turnOffCounter', 2);
  expect(received).toEqual([
    ['first', 1],
    ['second', 1],
    ['second', 2],
  ]);
});
