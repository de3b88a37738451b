/*
 * Shows one sentence in each heading size, then a text of fixed size.
 */
import type { Example } from '.';
import { Text } from '../basics/Text';

/**
 * `as const` keeps the literal types, so each `tag` isn't widened to `string`.
 */
const headings = ['h1', 'h2', 'h3', 'h4', 'h5', 'h6'] as const;

export default [
  ...headings.map((tag) => ({
    title: tag,
    render: () => <Text tag={tag}>Your interpreter is on the way</Text>,
  })),
  {
    title: 'Fixed size, one line',
    render: () => (
      <Text fontSize={18} numberOfLines={1} ellipsizeMode="tail">
        Eighteen points, whatever text size the user has chosen, and cut at the end of the line
      </Text>
    ),
  },
] satisfies Example[];
