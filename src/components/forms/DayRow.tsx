import { useRef, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { dayOf, momentAt } from '@/core/dates';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Text } from '../basics/Text';
import { MonthGrid, type MarkedDates } from '../calendars/MonthGrid';
import { useWriteDay } from '../calendars/dateTexts';
import { BottomSheet, type BottomSheetHandle } from '../overlays/BottomSheet';
import { Row, type RowProps } from './Row';

type Props = Pick<RowProps, 'title' | 'isRequired' | 'isMissing'> & {
  /** "YYYY-MM-DD". */
  day: string | null;
  minimum?: string;
  /** Days on which interpreters are available. The calendar marks them with a dot. */
  availableDays?: string[];
  onChange: (day: string) => void;
  /** Called when the row is pressed, instead of opening the calendar. */
  onPress?: () => void;
};

export function DayRow({ day, minimum, availableDays = [], onChange, onPress, ...row }: Props) {
  const writeDay = useWriteDay();
  const sheet = useRef<BottomSheetHandle>(null);
  const [openings, setOpenings] = useState(0);
  const { height } = useWindowDimensions();
  const markedDates: MarkedDates = Object.fromEntries(
    availableDays.map((available) => [available, { marked: true }]),
  );
  if (day) markedDates[day] = { ...markedDates[day], selected: true };
  const openCalendar = () => {
    setOpenings(openings + 1);
    sheet.current?.open();
  };
  return (
    <>
      <Row
        {...row}
        value={day && writeDay(momentAt(day, '12:00'))}
        onPress={onPress ?? openCalendar}
      />
      <BottomSheet ref={sheet} label={row.title} height={Math.min(height * 0.85, 450)}>
        <ScrollView>
          <MonthGrid
            // Remount the calendar each time it opens, so that it shows the month of the chosen day.
            key={openings}
            start={day || dayOf()}
            minimumDate={minimum}
            markedDates={markedDates}
            describe={(each) => (availableDays.includes(each) ? [get('HIGHEST_PROBABILITY')] : [])}
            onPressDay={(chosen) => {
              onChange(chosen);
              sheet.current?.close();
            }}
          />
          {availableDays.length > 0 && (
            <View style={styles.legend}>
              <View style={styles.dot} />
              <Text style={styles.legendText}>{get('HIGHEST_PROBABILITY')}</Text>
            </View>
          )}
        </ScrollView>
      </BottomSheet>
    </>
  );
}

const styles = StyleSheet.create({
  legend: { flexDirection: 'row', alignItems: 'center', gap: 8, padding: 20 },
  dot: { width: 6, height: 6, borderRadius: 3, backgroundColor: theme.colors.primary },
  legendText: { flexShrink: 1, color: theme.colors.darkGray },
});
