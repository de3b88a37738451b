import { Text } from '@/components';
import { theme } from '@/core/theme';
import { clock } from '../../slots/clock';
import type { Details } from '../details';

/** The times that a customer offers, to be read only. */
export const SlotsList = ({ bookingTimeSlots }: Pick<Details, 'bookingTimeSlots'>) =>
  bookingTimeSlots.map(({ date, start_time, end_time }) => (
    <Text key={`${date} ${start_time}`} style={style}>
      {`${date} ${clock(start_time)} - ${clock(end_time)}`}
    </Text>
  ));

const style = { color: theme.colors.dusky, fontFamily: theme.fonts.medium };
