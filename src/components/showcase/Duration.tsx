/*
 * Shows the duration picker with a limit of twelve hours and prints what it reports below it.
 */
import { useState } from 'react';
import type { Example } from '.';
import { Duration } from '../forms/Duration';
import { Text } from '../basics/Text';

function Chosen() {
  // Stays empty until the first report; an hour of 1 and a minute of 30 then read '1 h 30 min'.
  const [chosen, setChosen] = useState('');
  return (
    <>
      <Duration
        maxHours={12}
        onChangeValue={(hour, minute) => setChosen(`${hour} h ${minute} min`)}
      />
      <Text>{chosen}</Text>
    </>
  );
}

export default [{ title: 'Up to twelve hours', render: Chosen }] satisfies Example[];
