import { useState, type Ref } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import {
  BottomSheet,
  CheckBox,
  MomentRow,
  StrongButton,
  Text,
  useIsLargeText,
  type BottomSheetHandle,
} from '@/components';
import { addMinutes } from '@/core/clockTimes';
import { dayOf, momentAt } from '@/core/dates';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { slotTypes, type Draft } from './slots';

type Props = {
  ref: Ref<BottomSheetHandle>;
  draft: Draft;
  onChange: (changes: Partial<Draft>) => void;
  onDone: () => void;
};

const toggled = (types: string[], code: string) =>
  types.includes(code) ? types.filter((type) => type !== code) : [...types, code];

export function HoursSheet({ ref, draft, onChange, onDone }: Props) {
  const { height } = useWindowDimensions();
  const isLargeText = useIsLargeText();
  const { start, end, types } = draft;
  const [triedDraft, setTriedDraft] = useState<Draft>();
  const todayAt = (time: string) => momentAt(dayOf(), time);
  return (
    <BottomSheet
      ref={ref}
      label={get('AVAILABLE_TIME')}
      height={Math.min(height * 0.85, moderateScale(isLargeText ? 560 : 440))}
    >
      <ScrollView>
        <MomentRow
          mode="time"
          title={get('START_TIME')}
          value={start}
          moment={todayAt(start)}
          onChange={(time) => onChange({ start: time, end: addMinutes(60, time) })}
        />
        <MomentRow
          mode="time"
          title={get('END_TIME')}
          value={end}
          moment={todayAt(end)}
          onChange={(time) => onChange({ end: time })}
        />
        <Text tag="h3" role="heading" style={styles.heading}>
          {get('BOOKING_TYPES')}
        </Text>
        {triedDraft === draft && (
          <Text role="alert" style={styles.missing}>
            {get('STILL_MISSING')}
          </Text>
        )}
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
              style={[styles.type, isLargeText && styles.fullWidth]}
            />
          ))}
        </View>
      </ScrollView>
      <View style={styles.done}>
        <StrongButton
          noMargin
          title={get('ADD')}
          isReady={types.length > 0}
          onPress={() => (types.length ? onDone() : setTriedDraft(draft))}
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
  missing: { paddingHorizontal: 20, color: theme.textColor.danger, fontFamily: theme.fonts.medium },
  types: { flexDirection: 'row', flexWrap: 'wrap', paddingHorizontal: 20, paddingBottom: 8 },
  type: { width: '50%', minHeight: 44, paddingRight: 10 },
  typeName: { color: theme.colors.dusky },
  fullWidth: { width: '100%' },
  done: { paddingHorizontal: 20, paddingVertical: 10 },
});
