import { useRef } from 'react';
import type { Dayjs } from '@/core/dates';
import { useWriteDay } from '../calendars/dateTexts';
import { DatePicker, type DatePickerHandle } from './DatePicker';
import { Row, type RowProps } from './Row';

type Props = Omit<RowProps, 'onPress' | 'end'> & {
  mode: 'date' | 'time' | 'datetime';
  /** The initial value of the picker. The row also shows it, unless it has a `value`. */
  moment: Dayjs;
  minimum?: Dayjs;
  /** Called with "YYYY-MM-DD", "HH:mm" or "YYYY-MM-DD HH:mm". */
  onChange: (text: string) => void;
  /** Called when the row is pressed, instead of opening the picker. */
  onPress?: () => void;
  disabled?: boolean;
};

export const MomentRow = ({
  mode,
  moment,
  minimum,
  onChange,
  onPress,
  disabled,
  ...row
}: Props) => {
  const writeDay = useWriteDay();
  const picker = useRef<DatePickerHandle>(null);
  return (
    <>
      <Row
        {...row}
        value={row.value ?? writeDay(moment, mode === 'date' ? undefined : 'HH:mm')}
        onPress={disabled ? undefined : (onPress ?? (() => picker.current?.onPressDate()))}
      />
      <DatePicker
        hideText
        mode={mode}
        date={moment}
        minimumDate={minimum}
        onDateChange={onChange}
        onRef={(field) => void (picker.current = field)}
      />
    </>
  );
};
