/*
 * Lets the customer offer alternative times beside the preferred one. A switch writes
 * showSuggestedTimes, and the list of slots is mounted only while that is on. The preferred day,
 * time and duration are read from the same form record, so the list and its introduction follow
 * any change of the booking's own time.
 */
import { StyleSheet } from 'react-native';
import { Text } from '@/components';
import { dayjs } from '@/core/dates';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { showAlert } from '@/platform/alert';
import { useField } from '../parts/formRecord';
import { SlotList } from '../parts/SlotList';
import { SwitchRow } from '../parts/SwitchRow';
import { momentAt } from '../parts/times';
import { firstDayOf, type OrderFormRecord } from './fields';
import { durationOf } from './order';

/** Whether the customer offers other times as well, and which. */
export function SlotRows({ form }: { form: OrderFormRecord }) {
  const isOn = useField(form, (fields) => fields.showSuggestedTimes);
  const toggle = () => {
    const fields = form.get();
    const start = momentAt(firstDayOf(fields), fields.selectedDueTime);
    // Only switching on is checked, to the minute: at 10:00 a start at 10:59 brings the warning
    // and one at 11:00 passes. Switching off keeps time_slots in the form, and wishesOf leaves
    // them out of the order while the switch is off.
    if (!isOn && start.isBefore(dayjs().add(1, 'hour'), 'minute'))
      showAlert(get('APP_NAME'), get('FLEXIBLE_BOOKING_WARNING'));
    else form.set({ showSuggestedTimes: !isOn });
  };
  return (
    <>
      <SwitchRow title={get('ADD_ALTERNATIVE_TIME_SLOT')} isOn={isOn} onPress={toggle} />
      {isOn && <Slots form={form} />}
    </>
  );
}

function Slots({ form }: { form: OrderFormRecord }) {
  const slots = useField(form, (fields) => fields.time_slots);
  // For a recurring booking this is the first day of the series, not selectedDueDate.
  const day = useField(form, firstDayOf);
  const time = useField(form, (fields) => fields.selectedDueTime);
  const end = useField(form, (fields) => fields.selectedEndTime);
  const duration = useField(form, durationOf);
  return (
    <SlotList
      slots={slots}
      own={{ day, time, duration }}
      onChange={(time_slots) => form.set({ time_slots })}
      introduction={
        <>
          <Text style={styles.text}>{get('FLEXIBLE_BOOKING_HEADING')}</Text>
          <Text style={[styles.text, styles.preferred]}>
            {get('PREFERRED_TIME', { due: `${day}, ${time} - ${end}`, duration })}
          </Text>
        </>
      }
    />
  );
}

const { colors, fonts } = theme;

const styles = StyleSheet.create({
  text: { paddingHorizontal: 20, paddingTop: 8, color: colors.darkGray },
  preferred: { color: colors.dusky, fontFamily: fonts.medium },
});
