import type { Ref } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import {
  BottomSheet,
  Button,
  CheckBox,
  Text,
  useLargeText,
  type BottomSheetHandle,
} from '@/components';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { MomentRow } from '@/screens/booking-create/parts/Row';
import { dayOf, laterBy, momentAt } from '@/screens/booking-create/parts/times';
import type { Draft } from './slots';
import { slotTypes } from './slotTypes';

type Props = {
  ref: Ref<BottomSheetHandle>;
  draft: Draft;
  onChange: (changes: Partial<Draft>) => void;
  onDone: () => void;
};

const toggled = (types: string[], code: string) =>
  types.includes(code) ? types.filter((type) => type !== code) : [...types, code];

/** From when to when, and for which booking types, an interpreter works on a weekday. */
export function HoursSheet({ ref, draft, onChange, onDone }: Props) {
  const { height } = useWindowDimensions();
  const isLargeText = useLargeText();
  const { start, end, types } = draft;
  const at = (time: string) => momentAt(dayOf(), time);
  return (
    <BottomSheet ref={ref} height={Math.min(height * 0.85, moderateScale(isLargeText ? 560 : 440))}>
      <ScrollView>
        <MomentRow
          mode="time"
          title={get('START_TIME')}
          value={start}
          moment={at(start)}
          onChange={(time) => onChange({ start: time, end: laterBy(60, time) })}
        />
        <MomentRow
          mode="time"
          title={get('END_TIME')}
          value={end}
          moment={at(end)}
          onChange={(time) => onChange({ end: time })}
        />
        <Text tag="h3" role="heading" style={styles.heading}>
          {get('BOOKING_TYPES')}
        </Text>
        <View style={styles.types}>
          {slotTypes().map(({ code, label }) => (
            <CheckBox
              key={code}
              isChecked={types.includes(code)}
              rightText={label}
              accessibilityLabel={label}
              textTag="h4"
              textStyle={styles.typeName}
              onClick={() => onChange({ types: toggled(types, code) })}
              style={[styles.type, isLargeText && styles.whole]}
            />
          ))}
        </View>
      </ScrollView>
      <View style={styles.done}>
        <Button
          round
          noMargin
          size="large"
          textColor="light"
          title={get('ADD')}
          disabled={types.length === 0}
          onPress={onDone}
        />
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  heading: {
    paddingTop: 16,
    paddingBottom: 4,
    paddingHorizontal: 20,
    color: theme.colors.dusky,
    fontFamily: theme.fonts.bold,
  },
  types: { flexDirection: 'row', flexWrap: 'wrap', paddingHorizontal: 20, paddingBottom: 8 },
  type: { width: '50%', minHeight: 44, paddingRight: 10 },
  typeName: { color: theme.colors.dusky },
  whole: { width: '100%' },
  done: { paddingHorizontal: 20, paddingVertical: 10 },
});
