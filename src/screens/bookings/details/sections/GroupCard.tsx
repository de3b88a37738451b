import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, PressArea, Text, useFontSizes, useIsLargeText } from '@/components';
import { longestWordWidth } from '@/components/basics/Text';
import { Config } from '@/core/config';
import { dateText } from '@/core/dates';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { conflictText } from '@/screens/interpreter/offers/conflictText';
import { sessionsOf } from '@/store/bookings/bookingTexts';
import type { GroupMember } from '@/store/bookings/records';
import { BookingRules, isOffer } from '@/store/bookings/rules';
import { shownLanguage } from '@/store/languages/service';
import { Box, Detail, type Section } from './parts';

/** The bookings that an interpreter has to accept together with this one. */
export const GroupCard: Section = ({ details }) => {
  const { booking, isGroupBooking, isTranslator } = details;
  if (!isTranslator || !isGroupBooking || Config.MULTIPLE_BOOKINGS !== 'true') return null;
  const title = get(isOffer(booking) ? 'GROUP_BOOKING_MESSAGE' : 'GROUP_BOOKING_TITLE');
  return (
    <Box>
      <Detail icon="information-circle-outline" title={title} hasLine />
      <View style={styles.rows}>
        {sessionsOf(booking).map((member) => (
          <GroupBookingRow key={member.id} booking={member} />
        ))}
      </View>
    </Box>
  );
};

const handleAvailablity = (reason?: string | null) =>
  get(/available/i.test(reason?.replace(/unavailable/gi, '') ?? '') ? 'AVAILABLE' : 'CONFLICT');

/**
 * The width of the longer word, "Available" or "Conflict": the columns of all rows must line up.
 */
const availabilityWidth = (size: number) =>
  size * Math.max(...['AVAILABLE', 'CONFLICT'].map((key) => longestWordWidth(get(key), 'bold')));

function GroupBookingRow({ booking }: { booking: GroupMember }) {
  const [isExpanded, setExpanded] = useState(false);
  const isLargeText = useIsLargeText();
  const { acceptable, reason, booking: conflicting } = booking.translator_schedule ?? {};
  const color = acceptable ? theme.colors.primary : theme.textColor.danger;
  const { h5 } = useFontSizes();
  const column = (share: number) => (isLargeText ? styles.wide : { flex: share });
  return (
    <View style={styles.row}>
      <Text tag="h5" style={[styles.text, column(29)]}>
        {dateText(booking.due, 'DD MMM HH:mm ddd')}
      </Text>
      <Text tag="h5" style={[styles.text, column(23)]}>
        {shownLanguage(booking.language_name)}
      </Text>
      <Text tag="h5" style={[styles.text, column(25)]}>
        {BookingRules.bookingType(booking.type)}
      </Text>
      <PressArea
        aria-expanded={isExpanded}
        hitSlop={12}
        onPress={() => setExpanded(!isExpanded)}
        style={isLargeText ? styles.wide : [styles.last, { width: availabilityWidth(h5) }]}
      >
        <Text tag="h5" style={[styles.availability, { color }]}>
          {handleAvailablity(reason)}
        </Text>
      </PressArea>
      {isExpanded && (
        <View style={styles.more}>
          <Icon name="information-circle-outline" size={moderateScale(16)} color={color} />
          <Text tag="h5" style={styles.why}>
            {acceptable
              ? get('YOU_ARE_AVAILABLE')
              : (conflictText(reason, conflicting?.[0]?.id) ?? reason ?? get('CONFLICT'))}
          </Text>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  rows: { paddingHorizontal: 8 },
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
  last: { minWidth: '17%' },
  text: { color: theme.colors.dusky },
  availability: { fontFamily: theme.fonts.bold },
  more: { flexDirection: 'row', alignItems: 'center', width: '100%', gap: 6 },
  why: { flex: 1, color: theme.colors.dusky },
});
