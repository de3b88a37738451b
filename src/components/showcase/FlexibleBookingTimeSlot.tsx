import { useState } from 'react';
import { theme } from '@/core/theme';
import type { Piece } from '.';
import { FlexibleBookingTimeSlot } from '../forms/FlexibleBookingTimeSlot';

const slot = { date: '2026-01-14', startTime: '09:00', endTime: '10:30' };
/** As the back-end writes it. */
const storedSlot = { date: '2026-01-14', startTime: '09:00:00', endTime: '10:30:00' };
const press = () => {};

function Choice() {
  const [chosen, choose] = useState(0);
  const rows = [undefined, undefined, { conflict_booking: true }].map((itemSlot, place) => (
    <FlexibleBookingTimeSlot
      key={place}
      {...storedSlot}
      fontSize={theme.fontSizes.m.h2}
      itemSlot={itemSlot}
      isSelectable
      isEditable={false}
      radioBorderWith={place === chosen ? 5 : 1}
      radioBorderColor={place === chosen ? theme.colors.primary : theme.colors.grey}
      onPress={() => choose(place)}
    />
  ));
  return <>{rows}</>;
}

export default [
  {
    title: 'To be edited',
    render: () => (
      <>
        <FlexibleBookingTimeSlot {...slot} onPressEdit={press} onPressDelete={press} />
        <FlexibleBookingTimeSlot {...storedSlot} onPressEdit={press} onPressDelete={press} />
      </>
    ),
  },
  { title: 'To be chosen from; the last one clashes with another booking', render: Choice },
] satisfies Piece[];
