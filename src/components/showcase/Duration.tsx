import { useState } from 'react';
import type { Example } from '.';
import { Duration } from '../forms/Wheel';
import { Text } from '../basics/Text';

function Chosen() {
  const [chosen, choose] = useState('');
  return (
    <>
      <Duration maxHours={12} onChangeValue={(hour, minute) => choose(`${hour} h ${minute} min`)} />
      <Text>{chosen}</Text>
    </>
  );
}

export default [{ title: 'Up to twelve hours', render: Chosen }] satisfies Example[];
