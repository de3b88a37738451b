/*
 * Writes each offered time slot as one line of text, with its date and its start and end without
 * seconds. Date and start time form the React key, so they must differ between slots.
 */
import { Text } from '@/components';
import { withoutSeconds } from '@/core/clockTimes';
import { theme } from '@/core/theme';
import type { Details } from '../details';

/** The times that a customer offers, to be read only. */
export const SlotsList = ({ bookingTimeSlots }: Pick<Details, 'bookingTimeSlots'>) =>
  bookingTimeSlots.map(({ date, start_time, end_time }) => (
    <Text key={`${date} ${start_time}`} style={style}>
      {`${date} ${withoutSeconds(start_time)} - ${withoutSeconds(end_time)}`}
    </Text>
  ));

const style = { color: theme.colors.dusky, fontFamily: theme.fonts.medium };
