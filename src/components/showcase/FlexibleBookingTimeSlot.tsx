/*
 * Shows the time slot as an editable row and as one of several to choose from. The editable
 * example passes the same times with and without seconds, so that both forms can be compared.
 */
import { useState } from 'react';
import { theme } from '@/core/theme';
import type { Example } from '.';
import { FlexibleBookingTimeSlot } from '../forms/FlexibleBookingTimeSlot';

const slot = { date: '2026-01-14', startTime: '09:00', endTime: '10:30' };
/** `slot` in the server's format. */
const storedSlot = { date: '2026-01-14', startTime: '09:00:00', endTime: '10:30:00' };
/**
 * Fills the edit and delete callbacks, which have no effect here.
 */
const press = () => {};

function Choice() {
  // Holds the position of the chosen row, because the three rows share the same date and times and
  // can't be told apart by them.
  const [chosen, setChosen] = useState(0);
  // Only the last entry carries a conflict. The chosen row gets a border of 5 in the primary
  // colour and the others one of 1 in grey; the index can be the key because the list never
  // changes its order.
  const rows = [undefined, undefined, { conflict_booking: true }].map((itemSlot, index) => (
    <FlexibleBookingTimeSlot
      key={index}
      {...storedSlot}
      fontSize={theme.fontSizes.m.h2}
      itemSlot={itemSlot}
      isSelectable
      isEditable={false}
      radioBorderWith={index === chosen ? 5 : 1}
      radioBorderColor={index === chosen ? theme.colors.primary : theme.colors.grey}
      onPress={() => setChosen(index)}
    />
  ));
  return <>{rows}</>;
}

export default [
  {
    title: 'Editable',
    render: () => (
      <>
        <FlexibleBookingTimeSlot {...slot} onPressEdit={press} onPressDelete={press} />
        <FlexibleBookingTimeSlot {...storedSlot} onPressEdit={press} onPressDelete={press} />
      </>
    ),
  },
  { title: 'Selectable; the last one overlaps with another booking', render: Choice },
] satisfies Example[];
