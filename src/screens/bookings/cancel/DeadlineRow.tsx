import { useRef } from 'react';
import { StyleSheet } from 'react-native';
import { DatePicker, Icon, ListItem, Text, type DatePickerHandle } from '@/components';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';

type Props = { mode: 'date' | 'time'; value: string; onChange: (text: string) => void };

/** The day or the time by which a message has to have arrived. */
export const DeadlineRow = ({ mode, value, onChange }: Props) => {
  const picker = useRef<DatePickerHandle>(null);
  const title = get(mode === 'date' ? 'DATE' : 'TIME');
  return (
    <ListItem
      accessibilityLabel={`${title}, ${value}`}
      renderTitleComponent={() => (
        <Text style={styles.label}>
          {title}
          <Text style={styles.mark}>{` *`}</Text>
        </Text>
      )}
      renderLeftComponent={() => (
        <Icon
          name={mode === 'date' ? 'calendar-outline' : 'time-outline'}
          size={moderateScale(20)}
          color={theme.colors.primary}
        />
      )}
      renderRightComponent={() => (
        <DatePicker
          mode={mode}
          date={value}
          minimumDate={mode === 'date' ? new Date() : undefined}
          onDateChange={onChange}
          onRef={(handle) => void (picker.current = handle)}
        />
      )}
      onPress={() => picker.current?.onPressDate()}
      listItemContainerStyle={styles.moment}
    />
  );
};

const styles = StyleSheet.create({
  label: { color: theme.colors.dusky },
  mark: { color: theme.colors.danger },
  moment: { paddingHorizontal: 0 },
});
