import type { Piece } from '.';
import { Text } from '../basics/Text';

const headings = ['h1', 'h2', 'h3', 'h4', 'h5', 'h6'] as const;

export default [
  ...headings.map((tag) => ({
    title: tag,
    render: () => <Text tag={tag}>Your interpreter is on the way</Text>,
  })),
  {
    title: 'A size of its own, one line',
    render: () => (
      <Text fontSize={18} numberOfLines={1} ellipsizeMode="tail">
        Eighteen points, whatever the user's size class says, and cut where the line ends
      </Text>
    ),
  },
] satisfies Piece[];
