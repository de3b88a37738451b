import { useRef, useState, type ComponentProps } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import {
  BottomSheet,
  MonthGrid,
  Text,
  type BottomSheetHandle,
  type MarkedDates,
} from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { Row } from './Row';
import { dayOf, momentAt } from './times';
import { useWriteDay } from './useWriteDay';

type Props = Pick<ComponentProps<typeof Row>, 'title' | 'isRequired' | 'isMissing'> & {
  /** "YYYY-MM-DD". */
  day: string | null;
  minimum?: string;
  /** Days on which an interpreter is free. */
  free?: string[];
  onChange: (day: string) => void;
  /** Does something else instead of opening the month. */
  onPress?: () => void;
};

/** A field that holds a day, which one tap in a month chooses. */
export function DayRow({ day, minimum, free = [], onChange, onPress, ...row }: Props) {
  const writeDay = useWriteDay();
  const sheet = useRef<BottomSheetHandle>(null);
  const [openings, setOpenings] = useState(0);
  const { height } = useWindowDimensions();
  const marked: MarkedDates = Object.fromEntries(free.map((each) => [each, { marked: true }]));
  return (
    <>
      <Row
        {...row}
        value={day && writeDay(momentAt(day, '12:00'))}
        onPress={
          onPress ??
          (() => {
            setOpenings(openings + 1);
            sheet.current?.open();
          })
        }
      />
      <BottomSheet ref={sheet} height={Math.min(height * 0.85, 450)}>
        <ScrollView>
          <MonthGrid
            key={openings}
            start={day ?? dayOf()}
            minimumDate={minimum}
            markedDates={day ? { ...marked, [day]: { ...marked[day], selected: true } } : marked}
            describe={(each) => (free.includes(each) ? [get('HIGHEST_PROBABILITY')] : [])}
            onPressDay={(chosen) => {
              onChange(chosen);
              sheet.current?.close();
            }}
          />
          {free.length > 0 && (
            <View style={styles.legend}>
              <View style={styles.dot} />
              <Text style={styles.words}>{get('HIGHEST_PROBABILITY')}</Text>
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
  words: { flexShrink: 1, color: theme.colors.darkGray },
});
