import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View, type LayoutChangeEvent } from 'react-native';
import {
  ignoreDoubleTap,
  MonthGrid,
  QuietButton,
  Row,
  TagChip,
  TagInputStyles,
  TrashButton,
  useField,
  type MarkedDates,
} from '@/components';
import { dayOf } from '@/core/dates';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { NewOrderForm } from './newOrder';

type Props = {
  form: NewOrderForm;
  /** Called with the calendar's position when it opens, so that the page can scroll there. */
  onCalendar?: (top: number) => void;
};

export function ExcludedDates({ form, onCalendar }: Props) {
  const days = useField(form, (fields) => fields.excludedRecurringDates);
  const setDays = (excludedRecurringDates: string[]) => form.set({ excludedRecurringDates });
  const [isOpen, setOpen] = useState(false);
  useEffect(ignoreDoubleTap, [isOpen]);
  const hasScrolled = useRef(false);
  const open = () => {
    hasScrolled.current = false;
    setOpen(true);
  };
  const scrollToCalendar = ({ nativeEvent }: LayoutChangeEvent) => {
    if (!hasScrolled.current) onCalendar?.(nativeEvent.layout.y);
    hasScrolled.current = true;
  };

  if (isOpen)
    return (
      <View onLayout={scrollToCalendar} style={styles.calendar}>
        <ExcludedDatesCalendar
          excludedRecurringDates={days}
          handleExcludedDates={setDays}
          onClose={() => setOpen(false)}
        />
      </View>
    );
  return (
    <>
      <Row
        title={get('EXCLUDED_RECURRING_DATES')}
        value={days.length || undefined}
        onPress={open}
      />
      {days.length > 0 && (
        <View style={[TagInputStyles.tagContainer, styles.days]}>
          {days.map((day) => (
            <TagChip
              key={day}
              label={day}
              onPress={() => setDays(days.filter((other) => other !== day))}
            />
          ))}
          <TrashButton name={get('EXCLUDED_RECURRING_DATES')} onPress={() => setDays([])} />
        </View>
      )}
    </>
  );
}

type CalendarProps = {
  /** Dates as "YYYY-MM-DD". */
  excludedRecurringDates: string[];
  /** Called at every tap on a date, so that the user can submit the order without pressing "OK". */
  handleExcludedDates: (days: string[]) => void;
  onClose: () => void;
};

const excludedMark: MarkedDates[string] = {
  selected: true,
  marked: true,
  customStyles: {
    container: { backgroundColor: theme.colors.primary },
    text: { color: theme.colors.white },
  },
};

function ExcludedDatesCalendar({
  excludedRecurringDates: days,
  handleExcludedDates,
  onClose,
}: CalendarProps) {
  const toggle = (day: string) =>
    handleExcludedDates(
      days.includes(day) ? days.filter((other) => other !== day) : [...days, day].sort(),
    );
  return (
    <View>
      <MonthGrid
        markedDates={Object.fromEntries(days.map((day) => [day, excludedMark]))}
        minimumDate={dayOf()}
        onPressDay={toggle}
      />
      <QuietButton size="small" title={get('OK')} onPress={onClose} containerStyle={styles.done} />
    </View>
  );
}

const styles = StyleSheet.create({
  // Room for six weeks: a month with fewer weeks would otherwise shorten the page, and so move the
  // arrow for the next month away from the finger.
  calendar: { minHeight: 450 },
  days: { paddingHorizontal: 20, paddingBottom: 12 },
  done: { marginHorizontal: 20, marginVertical: 12 },
});
