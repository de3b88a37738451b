import { StyleSheet } from 'react-native';
import { SwitchRow, Text, useField } from '@/components';
import { addMinutes } from '@/core/clockTimes';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { warnIfEndBeforeStart, warnIfTooSoon } from '../parts/orderTimes';
import { TimeSlots } from '../parts/TimeSlots';
import type { NewOrderForm } from './newOrder';

type Props = { form: NewOrderForm };

/**
 * Alternative start times. The customer can only offer them if the booking starts in an hour or
 * later.
 */
export function AlternativeTimeRows({ form }: Props) {
  const isOn = useField(form, (fields) => fields.showSuggestedTimes);
  const turnOn = () => {
    const fields = form.get();
    if (!warnIfEndBeforeStart(fields) && !warnIfTooSoon(fields))
      form.set({ showSuggestedTimes: true });
  };
  return (
    <>
      <SwitchRow
        title={get('ADD_ALTERNATIVE_TIME_SLOT')}
        isOn={isOn}
        onPress={isOn ? () => form.set({ showSuggestedTimes: false }) : turnOn}
      />
      {isOn && <TimeSlots form={form} introduction={<PreferredTime form={form} />} />}
    </>
  );
}

function PreferredTime({ form }: Props) {
  const text = useField(form, ({ dueDate, startTime, duration }) =>
    get('PREFERRED_TIME', {
      due: `${dueDate}, ${startTime} - ${addMinutes(duration, startTime)}`,
      duration,
    }),
  );
  return (
    <>
      <Text style={styles.text}>{get('FLEXIBLE_BOOKING_HEADING')}</Text>
      <Text style={[styles.text, styles.preferred]}>{text}</Text>
    </>
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  text: { paddingHorizontal: 20, paddingTop: 8, color: colors.darkGray },
  preferred: { color: colors.dusky, fontFamily: fonts.medium },
});
