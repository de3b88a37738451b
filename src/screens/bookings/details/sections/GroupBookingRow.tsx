import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, PressArea, Text, useLargeText } from '@/components';
import { dateText } from '@/core/dates';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import type { GroupMember } from '@/store/bookings/records';
import { BookingRules } from '@/store/bookings/rules';
import { whyNot } from '../../slots/whyNot';

/** Whether the interpreter has time, in a word. */
export const handleAvailablity = (reason?: string | null) =>
  get(/(?<!un)available/i.test(reason ?? '') ? 'AVAILABLE' : 'CONFLICT');

/** One booking of a group, and whether the interpreter has time for it. */
export function GroupBookingRow({ booking }: { booking: GroupMember }) {
  const [expanded, setExpanded] = useState(false);
  const isLargeText = useLargeText();
  const { acceptable, reason, booking: inTheWay } = booking.translator_schedule ?? {};
  const color = acceptable ? theme.colors.primary : theme.textColor.danger;
  const column = (share: number) => (isLargeText ? styles.wide : { width: `${share}%` as const });
  return (
    <View style={styles.row}>
      <Text tag="h5" style={[styles.text, column(29)]}>
        {dateText(booking.due, 'DD MMM HH:mm ddd')}
      </Text>
      <Text tag="h5" style={[styles.text, column(23)]}>
        {booking.language_name}
      </Text>
      <Text tag="h5" style={[styles.text, column(25)]}>
        {BookingRules.bookingType(booking.type)}
      </Text>
      <PressArea
        aria-expanded={expanded}
        hitSlop={12}
        onPress={() => setExpanded(!expanded)}
        style={column(17)}
      >
        <Text tag="h5" style={[styles.verdict, { color }]}>
          {handleAvailablity(reason)}
        </Text>
      </PressArea>
      {expanded && (
        <View style={styles.more}>
          <Icon name="information-circle-outline" size={moderateScale(16)} color={color} />
          <Text tag="h5" style={styles.why}>
            {acceptable
              ? get('YOU_ARE_AVAILABLE')
              : (whyNot(reason, inTheWay?.[0]?.id) ?? reason ?? get('CONFLICT'))}
          </Text>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    width: '98%',
    alignSelf: 'center',
    paddingVertical: 10,
    columnGap: '2%',
    rowGap: 6,
  },
  wide: { width: '48%' },
  text: { color: theme.colors.dusky },
  verdict: { fontFamily: theme.fonts.bold },
  more: { flexDirection: 'row', alignItems: 'center', width: '100%', gap: 6 },
  why: { flex: 1, color: theme.colors.dusky },
});
