import { useRef, type ComponentProps } from 'react';
import { DatePicker, type DatePickerHandle } from '@/components';
import type { Dayjs } from '@/core/dates';
import { Row } from './Row';
import { useWriteDay } from './useWriteDay';

type Props = Omit<ComponentProps<typeof Row>, 'onPress' | 'end'> & {
  mode: 'date' | 'time' | 'datetime';
  /** What the picker opens on. */
  moment: Dayjs;
  minimum?: Dayjs;
  /** Receives "YYYY-MM-DD", "HH:mm" or both with a blank between them. */
  onChange: (text: string) => void;
  /** Does something else instead of opening the picker. */
  onPress?: () => void;
  disabled?: boolean;
};

/** A field that holds a day or a time of day. */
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
