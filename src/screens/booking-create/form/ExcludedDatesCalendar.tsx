import { useState } from 'react';
import { View } from 'react-native';
import { Button, MonthGrid, type MarkedDates } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { dayOf } from '../parts/times';

type Props = {
  /** "YYYY-MM-DD". */
  excludedRecurringDates: string[];
  handleExcludedDates: (days: string[]) => void;
};

const mark: MarkedDates[string] = {
  selected: true,
  marked: true,
  customStyles: {
    container: { backgroundColor: theme.colors.primary },
    text: { color: theme.colors.white },
  },
};

/** Marks the days that a series leaves out. */
export function ExcludedDatesCalendar({ excludedRecurringDates, handleExcludedDates }: Props) {
  const [days, setDays] = useState(excludedRecurringDates);
  const toggle = (day: string) =>
    setDays(days.includes(day) ? days.filter((each) => each !== day) : [...days, day].sort());
  return (
    <View>
      <MonthGrid
        markedDates={Object.fromEntries(days.map((day) => [day, mark]))}
        minimumDate={dayOf()}
        onPressDay={toggle}
      />
      <Button
        title={get('OK')}
        size="small"
        color="gray"
        textColor="light"
        onPress={() => handleExcludedDates(days)}
      />
    </View>
  );
}
