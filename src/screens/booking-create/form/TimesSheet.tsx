/*
 * Offers free times as chips in a bottom sheet, under the same row that the form shows, so that
 * any other time can be entered too. A tapped chip goes through the row's own onChange, which
 * gives it the same checks as a time entered by hand. The sheet stays open after a pick, until it
 * is closed by its button or otherwise.
 */
import { useImperativeHandle, useRef, type ComponentProps, type Ref } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { BottomSheet, Button, Text, type BottomSheetHandle } from '@/components';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { useField } from '../parts/formRecord';
import { MomentRow } from '../parts/MomentRow';
import { clockOf } from '../parts/times';
import { missingIn, type OrderFormRecord } from './fields';
import { TimeSlotChip } from './TimeSlotChip';

type Props = {
  ref: Ref<BottomSheetHandle>;
  form: OrderFormRecord;
  /** The field that the sheet fills. */
  row: ComponentProps<typeof MomentRow>;
  /**
   * Each time must occur once, as it is also the key of its chip. It carries seconds, which
   * clockOf drops before it is compared or written.
   */
  times: { time: string; timeDiff: string }[];
  /** "HH:mm". */
  chosen: string;
};

/** Times at which interpreters are free, and any other. */
export function TimesSheet({ ref, form, row, times, chosen }: Props) {
  // The sheet needs a ref of its own, because the one from the parent receives the handle made
  // below.
  const sheet = useRef<BottomSheetHandle>(null);
  const { height } = useWindowDimensions();
  // Looks at the whole form and not just the times: a missing language or customer also keeps the
  // button disabled.
  const isComplete = useField(form, (fields) => missingIn(fields).length === 0);
  useImperativeHandle(ref, () => ({
    open: () => sheet.current?.open(),
    close: () => sheet.current?.close(),
  }));

  return (
    <BottomSheet ref={sheet} height={height / 1.6}>
      <MomentRow {...row} />
      <Text tag="h3" style={styles.heading}>
        {get('TRANSLATOR_AVAILABLITY')}
      </Text>
      <ScrollView contentContainerStyle={styles.times}>
        {times.map(({ time, timeDiff }) => (
          <TimeSlotChip
            key={time}
            time={time}
            timeDiff={timeDiff}
            isActive={clockOf(time) === chosen}
            onPress={(picked) => row.onChange(clockOf(picked))}
          />
        ))}
      </ScrollView>
      <View style={styles.done}>
        <Button
          round
          title={get('DONE')}
          size="large"
          textColor="light"
          disabled={!isComplete}
          onPress={() => sheet.current?.close()}
        />
      </View>
    </BottomSheet>
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  heading: { padding: 20, paddingBottom: 8, color: colors.darkGray, fontFamily: fonts.medium },
  times: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    gap: 8,
    paddingHorizontal: 20,
    paddingBottom: 12,
  },
  done: { padding: 12 },
});
