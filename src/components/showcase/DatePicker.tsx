/*
 * Shows the date picker in its three modes, inside a row and with its own label. In `Field` the
 * whole row opens the picker through a handle, while the chosen value comes back through
 * `onDateChange` as a string.
 */
import { useRef, useState } from 'react';
import type { Example } from '.';
import { DatePicker, type DatePickerHandle } from '../forms/DatePicker';
import type { Mode } from '../forms/moments';
import { ListItem } from '../lists/ListItem';

function Field({ mode, start, title }: { mode: Mode; start: string; title: string }) {
  // Empty until the picker hands over its handle in `onRef`; the `?.` in the row makes an earlier
  // press do nothing.
  const picker = useRef<DatePickerHandle>(null);
  // The text follows the mode, such as '2026-03-31' for a day and '09:30' for a time.
  const [date, setDate] = useState(start);
  return (
    <ListItem
      title={title}
      onPress={() => picker.current?.onPressDate()}
      renderRightComponent={() => (
        <DatePicker
          mode={mode}
          date={date}
          onDateChange={setDate}
          minimumDate={mode === 'datetime' ? new Date() : undefined}
          onRef={(handle) => {
            picker.current = handle;
          }}
        />
      )}
    />
  );
}

export default [
  { title: 'Date', render: () => <Field mode="date" title="Day" start="2026-03-31" /> },
  { title: 'Time', render: () => <Field mode="time" title="Start" start="09:30" /> },
  {
    title: 'Date and time, from now on',
    // Starts without a value. Only this mode gets a minimum, and it is taken anew at each render.
    render: () => <Field mode="datetime" title="From" start="" />,
  },
  {
    title: 'With its own label',
    // Used without a row and without `onDateChange`, so the date passed in stays the same.
    render: () => <DatePicker mode="date" label="Due date" date="2026-03-31" />,
  },
] satisfies Example[];
