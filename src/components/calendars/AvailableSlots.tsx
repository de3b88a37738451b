import { StyleSheet, View } from 'react-native';
import { dateText } from '@/core/dates';
import { Router } from '@/core/router';
import { moderateScale } from '@/core/scaling';
import { theme } from '@/core/theme';
import { get } from '@/i18n';
import { PressArea } from '../PressArea';
import { Text } from '../Text';
import { bookingTypeNames } from './bookingTypes';
import type { CalendarItem } from './entries';

type LineProps = { label: string; values: string[] };

const Line = ({ label, values }: LineProps) => (
  <View style={styles.line}>
    <Text style={styles.text}>{`${label}  : `}</Text>
    {values.map((value) => (
      <Text key={value} tag="h5" style={styles.text}>
        {value}
      </Text>
    ))}
  </View>
);

/** An available period: for which booking types, and from when to when. */
export const AvailableSlots = ({ item: { event } }: { item: CalendarItem }) => (
  <PressArea onPress={() => Router.open('availabletime')} style={styles.row}>
    <Line
      label={get('BOOKING_TYPES')}
      values={bookingTypeNames(event.translator_available_booking_types).map((name) => `${name},`)}
    />
    <Line
      label={get('AVAILABLE_TIME')}
      values={[
        `${dateText(event.available_from, 'HH:mm A')} - ${dateText(event.available_until, 'HH:mm A')}`,
      ]}
    />
  </PressArea>
);

const styles = StyleSheet.create({
  row: {
    minHeight: 44,
    justifyContent: 'center',
    padding: moderateScale(8),
    borderBottomWidth: moderateScale(1),
    borderBottomColor: theme.colors.white,
  },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center' },
  text: { color: theme.colors.white, fontFamily: theme.fonts.bold },
});
