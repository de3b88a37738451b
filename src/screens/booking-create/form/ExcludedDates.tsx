import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, PressArea, TagChip, TagInputStyles } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useField } from '../parts/formRecord';
import { Row } from '../parts/Row';
import { ExcludedDatesCalendar } from './ExcludedDatesCalendar';
import type { OrderFormRecord } from './fields';

/** The days that a series leaves out. */
export function ExcludedDates({ form }: { form: OrderFormRecord }) {
  const days = useField(form, (fields) => fields.excludedRecurringDates);
  const [isOpen, setOpen] = useState(false);
  const set = (excludedRecurringDates: string[]) => form.set({ excludedRecurringDates });
  if (isOpen)
    return (
      <ExcludedDatesCalendar
        excludedRecurringDates={days}
        handleExcludedDates={set}
        onClose={() => setOpen(false)}
      />
    );
  return (
    <>
      <Row
        title={get('EXCLUDED_RECURRING_DATES')}
        value={days.length || undefined}
        onPress={() => setOpen(true)}
      />
      {days.length > 0 && (
        <View style={[TagInputStyles.tagContainer, styles.days]}>
          {days.map((day) => (
            <TagChip
              key={day}
              label={day}
              onPress={() => set(days.filter((each) => each !== day))}
            />
          ))}
          <PressArea
            accessibilityLabel={`${get('EXCLUDED_RECURRING_DATES')}, ${get('DELETE')}`}
            onPress={() => set([])}
            style={styles.clear}
          >
            <Icon name="trash-outline" size={22} color={theme.colors.red} />
          </PressArea>
        </View>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  days: { paddingHorizontal: 20, paddingBottom: 12 },
  clear: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
