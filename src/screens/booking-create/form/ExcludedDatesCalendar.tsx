import { View } from 'react-native';
import { type MarkedDates, MonthGrid, QuietButton } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { dayOf } from '../parts/times';

type Props = {
  /** "YYYY-MM-DD". */
  excludedRecurringDates: string[];
  /** Hears of each day: an order that is sent meanwhile leaves it out as well. */
  handleExcludedDates: (days: string[]) => void;
  onClose: () => void;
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
export function ExcludedDatesCalendar({
  excludedRecurringDates: days,
  handleExcludedDates,
  onClose,
}: Props) {
  const toggle = (day: string) =>
    handleExcludedDates(
      days.includes(day) ? days.filter((each) => each !== day) : [...days, day].sort(),
    );
  return (
    <View>
      <MonthGrid
        markedDates={Object.fromEntries(days.map((day) => [day, mark]))}
        minimumDate={dayOf()}
        onPressDay={toggle}
      />
      <QuietButton size="small" title={get('OK')} onPress={onClose} />
    </View>
  );
}
