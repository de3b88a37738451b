/*
 * Draws a labelled box that shows a time and opens a picker when pressed. The picker is mounted
 * beside the box with its own text hidden, and the press reaches it through a ref. The chosen time
 * goes straight to `onChange`; the field keeps no copy, so the parent has to pass it back as
 * `value`.
 */
import { useRef } from 'react';
import { View } from 'react-native';
import { DatePicker, Icon, PressArea, Text, type DatePickerHandle } from '@/components';
import { theme } from '@/core/theme';
import { fieldStyles } from './fieldStyles';

type Props = {
  label: string;
  /** "HH:mm"; empty while there is none. */
  value: string;
  /** Where the picker opens while there is none. */
  start?: string;
  onChange: (time: string) => void;
};

/** A length of time, picked as hours and minutes. */
export function TimeField({ label, value, start = '00:00', onChange }: Props) {
  // Filled by the picker's `onRef`. While it is null, a press does nothing.
  const picker = useRef<DatePickerHandle>(null);
  return (
    <View style={fieldStyles.field}>
      <Text style={fieldStyles.label}>{label}</Text>
      <PressArea
        accessibilityLabel={[label, value].filter(Boolean).join(', ')}
        onPress={() => picker.current?.onPressDate()}
        style={fieldStyles.box}
      >
        <Icon name="time-outline" size={22} color={theme.colors.primary} />
        <Text tag="h3" style={fieldStyles.value}>
          {value || '--:--'}
        </Text>
        <Text style={fieldStyles.hint}>hh:mm</Text>
      </PressArea>
      <DatePicker
        mode="time"
        format="HH:mm"
        locale="sv_SE"
        hideText
        date={value || start}
        onDateChange={onChange}
        onRef={(opened) => void (picker.current = opened)}
      />
    </View>
  );
}
