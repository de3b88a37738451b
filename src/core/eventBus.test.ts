import { EventBus } from './eventBus';

test('runs handlers synchronously and in order, until they are removed', () => {
  const heard: unknown[] = [];
  const first = (value: unknown) => {
    heard.push(['first', value]);
    EventBus.removeListener('turnOffCounter', first);
  };
  const second = (value: unknown) => heard.push(['second', value]);
  EventBus.removeListener('turnOffCounter', second);
  EventBus.emit('turnOffCounter', 0);
  EventBus.on('turnOffCounter', first);
  EventBus.on('turnOffCounter', second);
  EventBus.emit('turnOffCounter', 1);
  EventBus.emit('turnOffCounter', 2);
  expect(heard).toEqual([
    ['first', 1],
    ['second', 1],
    ['second', 2],
  ]);
});
