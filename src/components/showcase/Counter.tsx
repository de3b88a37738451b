/*
 * Shows the counter in a white, raised box with a span of fixed length.
 */
import { theme } from '@/core/theme';
import type { Example } from '.';
import { Counter } from '../basics/Counter';

/**
 * Both ends of the span come from this one moment, so they are exactly 90 seconds apart in every
 * render.
 */
const start = Date.now();
const box = {
  alignSelf: 'center',
  padding: 16,
  borderRadius: 8,
  backgroundColor: 'white',
} as const;

export default [
  {
    title: 'A minute and a half',
    render: () => (
      <Counter
        fromDate={start}
        toDate={start + 90_000}
        containerStyle={box}
        containerElevation={5}
        timerStyle={{ fontSize: 40, color: theme.colors.primary }}
      />
    ),
  },
] satisfies Example[];
