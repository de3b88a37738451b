/*
 * Shows a card with three items, where `header` and `footer` mark the first and the last one and
 * the footer also gets a dark separator.
 */
import type { Example } from '.';
import { Card, CardItem } from '../lists/Card';
import { Text } from '../basics/Text';

export default [
  {
    title: 'A header, a body, a footer',
    render: () => (
      <Card>
        <CardItem header>
          <Text tag="h3">Booking 4711</Text>
        </CardItem>
        <CardItem>
          <Text>Arabic to Swedish, Thursday at 14:00</Text>
        </CardItem>
        <CardItem footer separator="dark">
          <Text>60 min</Text>
        </CardItem>
      </Card>
    ),
  },
] satisfies Example[];
